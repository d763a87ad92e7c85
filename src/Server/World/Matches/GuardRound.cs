namespace Veyra.Server.World;

/// Between two places somebody goes up and down, from this difficulty on. Where they are the same he stands.
sealed record GuardRound(int Difficulty, float FromX, float FromZ, float ToX, float ToZ)
{
    internal Vector3 From => new(FromX, 0, FromZ);

    internal Vector3 To => new(ToX, 0, ToZ);
}
