using Engine.Entities;
using Engine.Physics;

namespace Veyra.World.Combat;

/// What lies on a straight way first: a surface, somebody whom the server knows, or somebody or a car of the streets.
public readonly record struct Met(float Share, Vector3 Place, Hit? Surface = null, Controller? Body = null, BodyPartType Part = BodyPartType.Trunk,
    Transform? Bone = null, Entity Streets = default);
