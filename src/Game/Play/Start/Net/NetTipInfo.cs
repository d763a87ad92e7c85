namespace Veyra.Play.Start;

/// <summary>A failed request: the error code as title, the reason, and the request's module and command.</summary>
public readonly record struct NetTipInfo(int id, uint title, string content, byte module, ushort cmd)
{
    static int tipId = 1;

    public static NetTipInfo Create(uint title, string content, byte module, ushort cmd) => new(tipId++, title, content, module, cmd);
}
