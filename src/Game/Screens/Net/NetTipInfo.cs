/*
 * Carries one failed request as a value, numbered by `Create` from a shared counter that starts at
 * 1.
 */
namespace Veyra.Gameplay.Modules.UI;

/// A request that failed, and why.
public readonly record struct NetTipInfo(int id, uint title, string content, byte module, ushort cmd)
{
    static int TipId = 1;

    public static NetTipInfo Create(uint title, string content, byte module, ushort cmd) => new(TipId++, title, content, module, cmd);
}
