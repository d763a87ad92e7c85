namespace Veyra.Server.World;

enum RunResult
{
    Won,
    Failed,

    /// <summary>All players have given up.</summary>
    Left,
}
