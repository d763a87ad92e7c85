namespace Veyra.Server.World;

/// <summary>
/// The path of a guard, who walks to and fro between two places. If both are the same, the guard stands still. Difficulty is the lowest one
/// at which the guard is there.
/// </summary>
sealed record GuardRound(int Difficulty, float FromX, float FromZ, float ToX, float ToZ)
{
    internal Vector3 From => new(FromX, 0, FromZ);

    internal Vector3 To => new(ToX, 0, ToZ);
}
