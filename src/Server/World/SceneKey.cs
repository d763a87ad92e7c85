namespace Veyra.Server.World;

/// <summary>
/// Identifies a scene, so that it can be found or created again. Number is its row in the table SceneInfo. Owner is a role or the number of
/// a match, or 0 for a public scene. Which distinguishes several scenes of one owner, such as houses.
/// </summary>
public readonly record struct SceneKey(int Number, ulong Owner = 0, int Which = 0);
