namespace Engine;

/// 32 numbers for scene objects. What they are called and which collide is said by the content.
public static class Layers
{
    public const int All = -1;

    static readonly string[] names = new string[32];
    static readonly int[] collisions = [.. Enumerable.Repeat(All, 32)];

    public static string NameOf(int layer) => names[layer] ?? "";

    /// -1 when no layer has this name.
    public static int Find(string name) => Array.IndexOf(names, name);

    /// The bits of the named layers. An unknown name counts for nothing and is logged.
    public static int Mask(params ReadOnlySpan<string> layerNames)
    {
        var mask = 0;
        foreach (var name in layerNames)
        {
            var layer = Find(name);
            if (layer < 0)
                Log.Error($"No layer is called '{name}'.");
            else
                mask |= 1 << layer;
        }
        return mask;
    }

    public static bool Collide(int a, int b) => (collisions[a] & 1 << b) != 0;

    /// The bits of all layers that collide with this one.
    public static int CollidingWith(int layer) => collisions[layer];

    public static void Define(int layer, string name, int collidesWith = All)
    {
        names[layer] = name;
        collisions[layer] = collidesWith;
        for (var other = 0; other < 32; other++)
            if ((collidesWith & 1 << other) != 0)
                collisions[other] |= 1 << layer;
            else
                collisions[other] &= ~(1 << layer);
    }
}
