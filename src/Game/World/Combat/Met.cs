using Engine.Entities;
using Engine.Physics;

namespace Veyra.World.Combat;

/// <summary>The first thing on a line: a surface, a character, or a pedestrian or car of the city simulation.</summary>
public readonly record struct Met(float Share, Vector3 Place, Hit? Surface = null, Controller? Body = null,
    BodyPartType Part = BodyPartType.Trunk,
    Transform? Bone = null, Entity Streets = default);
