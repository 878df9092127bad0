import { type Contact, ManifoldType, type WorldManifold } from "planck";

/**
 * Where in the world two shapes touch. planck can tell as well, but leaves garbage behind for each
 * answer, and we ask for every contact in every step.
 *
 * One shape gives a plane (for two circles, the one across the line between their middles), the
 * other a point near it for each contact; half way between both outlines is where they touch.
 */
export function readPoints(contact: Contact, out: WorldManifold): void {
  const { type, localNormal, localPoint, points, pointCount } = contact.getManifold();
  const isPlaneOfB = type === ManifoldType.e_faceB;
  const fixtureA = contact.getFixtureA();
  const fixtureB = contact.getFixtureB();
  const planeSide = isPlaneOfB ? fixtureB : fixtureA;
  const pointSide = isPlaneOfB ? fixtureA : fixtureB;
  const plane = planeSide.getBody().getTransform();
  const other = pointSide.getBody().getTransform();
  const planeRadius = planeSide.getShape().getRadius();
  const pointRadius = pointSide.getShape().getRadius();

  const planeX = plane.p.x + plane.q.c * localPoint.x - plane.q.s * localPoint.y;
  const planeY = plane.p.y + plane.q.s * localPoint.x + plane.q.c * localPoint.y;
  let normalX = plane.q.c * localNormal.x - plane.q.s * localNormal.y;
  let normalY = plane.q.s * localNormal.x + plane.q.c * localNormal.y;
  for (let i = 0; i < pointCount; i++) {
    const { x, y } = points[i].localPoint;
    const pointX = other.p.x + other.q.c * x - other.q.s * y;
    const pointY = other.p.y + other.q.s * x + other.q.c * y;
    if (type === ManifoldType.e_circles) {
      const distance = Math.sqrt((pointX - planeX) ** 2 + (pointY - planeY) ** 2);
      normalX = distance > 0 ? (pointX - planeX) / distance : 1;
      normalY = distance > 0 ? (pointY - planeY) / distance : 0;
    }
    const distance = (pointX - planeX) * normalX + (pointY - planeY) * normalY;
    const shift = (planeRadius - pointRadius - distance) / 2;
    out.points[i].x = pointX + shift * normalX;
    out.points[i].y = pointY + shift * normalY;
    out.separations[i] = distance - planeRadius - pointRadius;
  }
  out.normal.x = isPlaneOfB ? -normalX : normalX;
  out.normal.y = isPlaneOfB ? -normalY : normalY;
}
