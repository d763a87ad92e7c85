namespace Engine;

/// <summary>The 32 layers of scene objects. The content defines their names and which of them collide.</summary>
public static class Layers
{
    public const int All = -1;

    static readonly string[] names = new string[32];
    static readonly int[] collisions = [.. Enumerable.Repeat(All, 32)];

    public static string NameOf(int layer) => names[layer] ?? "";

    /// <summary>Returns the layer with this name, or -1.</summary>
    public static int Find(string name) => Array.IndexOf(names, name);

    /// <summary>Returns a bit mask of the named layers. Unknown names are logged and ignored.</summary>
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

    /// <summary>Returns a bit mask of all layers that collide with this one.</summary>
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
