namespace Veyra.Server.World;

/// <summary>
/// Identifies a scene, so that it can be found or created again. <c>Number</c> is its row in the table SceneInfo. <c>Owner</c> is a role or
/// the number of a match, or 0 for a public scene. <c>Which</c> is a number that distinguishes several scenes of one owner, such as homes.
/// </summary>
public readonly record struct SceneKey(int Number, ulong Owner = 0, int Which = 0);
