import type * as v from 'valibot'

/** Every endpoint by method and path. The app imports types only, so the schemas cost it no bytes. */
type Api = typeof import('./account').default &
  typeof import('./activities').default &
  typeof import('./assistant').default &
  typeof import('./avatar').default &
  typeof import('./bookmarks').default &
  typeof import('./books').default &
  typeof import('./courses').default &
  typeof import('./courses/authoring').default &
  typeof import('./creator').default &
  typeof import('./creator/application').default &
  typeof import('./creator/artScore').default &
  typeof import('./creator/statistics').default &
  typeof import('./exams').default &
  typeof import('./follows').default &
  typeof import('./game').default &
  typeof import('./launch').default &
  typeof import('./member').default &
  typeof import('./music').default &
  typeof import('./notices').default &
  typeof import('./points').default &
  typeof import('./posts').default &
  typeof import('./posts/interactions').default &
  typeof import('./profile').default &
  typeof import('./search').default &
  typeof import('./uploads').default &
  typeof import('./wallet').default &
  typeof import('./profile/desktopSignIn').default &
  typeof import('./profile/dictionaries').default &
  typeof import('./profile/level').default &
  typeof import('./questions').default &
  typeof import('./recording').default &
  typeof import('./share').default &
  typeof import('./school/rooms').default &
  typeof import('./school/tests').default &
  typeof import('./school').default

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'

type PathIn<Name, Verb extends Method> = Name extends `${Verb} ${infer Path}` ? Path : never

export type PathOf<Verb extends Method> = PathIn<keyof Api, Verb>

/** What a caller sends to an endpoint, such as `FieldsOf<'POST /user/loginPwd'>`. */
export type FieldsOf<Name> = Name extends keyof Api ? v.InferInput<Api[Name]['fields']> : never

export type ReplyOf<Name> = Name extends keyof Api ? Api[Name]['reply'] : never

/** Whether an endpoint does a request that comes again only once, for which it needs the attempt. */
export type IsOnce<Name> = Name extends keyof Api ? (Api[Name] extends { once: true } ? true : false) : false

export type OnceEndpoint = { [Name in keyof Api]: IsOnce<Name> extends true ? Name : never }[keyof Api]
