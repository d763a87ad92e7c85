/*
 * Finds the variants of a sound by probing asset names, requests them all on construction, and
 * picks one at random per call. Next gives null until every handle is done, then keeps the
 * playable clips for later calls. Release gives the handles back.
 */
using Engine.Assets;

namespace Engine.Sound.Mixing;

/// <summary>The recordings of one sound. The same one is never played twice in a row.</summary>
sealed class SoundTakes
{
    readonly AssetHandle[] handles;
    SoundClip[]? clips;
    int last = -1;

    internal SoundTakes(string name)
    {
        Name = name;
        var addresses = new List<string>();
        if (IsThere($"Audio/{name}.sound"))
            addresses.Add($"Audio/{name}.sound");
        // The count doubles as the next number: if the plain name exists, the search starts at _1,
        // otherwise at _0. It ends at the first gap.
        while (IsThere($"Audio/{name}_{addresses.Count}.sound"))
            addresses.Add($"Audio/{name}_{addresses.Count}.sound");
        handles = [.. addresses.Select(static address => AssetStore.With(address).Load(address))];
        if (handles.Length == 0)
            Log.Warning($"There is no sound '{name}'.");
    }

    internal string Name { get; }

    internal bool IsMissing => handles.Length == 0;

    internal bool IsLoaded => clips != null || Array.TrueForAll(handles, static handle => handle.IsDone);

    /// <summary>Returns the next clip, or null if the clips are still loading, missing or damaged.</summary>
    internal SoundClip? Next()
    {
        if (!IsLoaded)
            return null;
        clips ??= [.. handles.Select(static handle => handle.Get<SoundClip>()!).Where(static clip => clip.Duration > 0)];
        if (clips.Length < 2)
            return clips.FirstOrDefault();
        // After the first pick, the offset skips the last clip: with 3 clips and last = 1, 2 + (0
        // or 1) gives clip 2 or 0.
        last = (last + 1 + Random.Shared.Next(clips.Length - (last < 0 ? 0 : 1))) % clips.Length;
        return clips[last];
    }

    internal void Release()
    {
        foreach (var handle in handles)
            handle.Release();
    }

    static bool IsThere(string address) => AssetStore.With(address).Has(address);
}
