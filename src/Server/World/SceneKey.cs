namespace Veyra.Server.World;

/// Names a scene, so that it can be found or made anew. Number: its row in the table SceneInfo. Owner: a role, or the number of a match;
/// 0 for one that is everybody's. Which: one of several that he has, such as a house.
public readonly record struct SceneKey(int Number, ulong Owner = 0, int Which = 0);
