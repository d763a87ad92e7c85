namespace Veyra.Server.World;

/// <summary>
/// The path of a guard, who walks to and fro between two places. If both are the same, the guard stands still. The guard is only there in
/// loot runs of at least this difficulty.
/// </summary>
sealed record GuardRound(int Difficulty, float FromX, float FromZ, float ToX, float ToZ)
{
    internal Vector3 From => new(FromX, 0, FromZ);

    internal Vector3 To => new(ToX, 0, ToZ);
}
