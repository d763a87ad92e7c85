/*
 * Prefixes each text with the config module's tag; while a level's logger is null, its text is
 * neither joined nor written.
 */
using Core.Logging;

namespace Veyra.Config;

static class ConfigLog
{
    public static void Warning(string text) => MLog.Warning?.Log(LogModule.Config + text);

    public static void Error(string text) => MLog.Error?.Log(LogModule.Config + text);
}
