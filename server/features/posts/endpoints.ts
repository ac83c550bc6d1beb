/*
 * Joins the endpoints for posts and interactions into one list.
 */
import interactions from './endpoints/interactions'
import posts from './endpoints/posts'

export default [...posts, ...interactions]
