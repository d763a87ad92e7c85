using Engine;

namespace Veyra.Gameplay.Config;

static class ConfigLog
{
    public static void Warning(string text) => Log.Warning(text);

    public static void Error(string text) => Log.Error(text);
}
