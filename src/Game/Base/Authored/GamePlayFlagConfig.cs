/*
 * Searches allFlags from the start on each call; the first match wins, and an unknown ID or name
 * gives null.
 */
namespace Veyra.Base.Authored;

public partial class GamePlayFlagConfig
{
    public IEnumerable<GameplayFlag> GetRootFlags() => allFlags.Where(static flag => flag.level == 0);

    public GameplayFlag? GetFlag(int id) => allFlags.FirstOrDefault(flag => flag.id == id);

    public GameplayFlag? GetFlag(string name) => allFlags.FirstOrDefault(flag => flag.name == name);
}
