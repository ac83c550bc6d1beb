const RANDOM_POSES = 10
const REPLACED_POSES = 5
const REST_POSE = 'translate(0, 0) rotate(0deg) scale(1)'

function randomPose() {
  const [left, up, turn, size] = [Math.random(), Math.random(), Math.random(), Math.random()]
  const shift = `calc((96px - 100cqw) * ${0.8 * left}), calc((184px - 100cqh) * ${0.7 * up})`
  return `translate(${shift}) rotate(${360 * turn}deg) scale(${0.9 + 0.3 * size})`
}

/** The transforms of the wandering button, without end: each round ends at rest and differs a little from the last. */
export function* fabTour(): Generator<string, never> {
  const poses = Array.from({ length: RANDOM_POSES }, randomPose)
  while (true) {
    yield* [...poses, REST_POSE]
    for (let count = 0; count < REPLACED_POSES; count++) poses[Math.floor(Math.random() * RANDOM_POSES)] = randomPose()
  }
}
