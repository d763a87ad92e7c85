namespace Veyra.Stage.Streaming;

/// <summary>
/// The tiles whose colliders are needed by the simulation of the city. The colliders are shared with the player's surroundings.
/// </summary>
public static class DotsCollliderRender
{
    static readonly Dictionary<ColliderStreamingBlock, int> registeredScenes = [];

    public static bool IsAllLoaded
    {
        get
        {
            foreach (var block in registeredScenes.Keys)
                if (!block.IsReady)
                    return false;
            return true;
        }
    }

    public static void Clear() => registeredScenes.Clear();

    internal static void Register(ColliderStreamingBlock block) =>
        registeredScenes[block] = registeredScenes.GetValueOrDefault(block) + 1;

    internal static void UnRegister(ColliderStreamingBlock block)
    {
        if (registeredScenes.TryGetValue(block, out var count) && count > 1)
            registeredScenes[block] = count - 1;
        else
            registeredScenes.Remove(block);
    }
}
