namespace Veyra.Play.Start;

/// A request that failed, and why.
public readonly record struct NetTipInfo(int id, uint title, string content, byte module, ushort cmd)
{
    static int tipId = 1;

    public static NetTipInfo Create(uint title, string content, byte module, ushort cmd) => new(tipId++, title, content, module, cmd);
}
