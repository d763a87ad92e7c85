namespace Veyra.Server.World;

enum RunResult
{
    Won,
    Failed,

    /// All have left.
    Left,
}
