/*
 * Registers the meshes and templates of one level for drawing while it is shown, and unregisters
 * them afterwards. SetState only stores the wish, and the next Update acts if it differs from the
 * applied state. IsLoaded asks for the meshes until all are ready and then remembers the answer.
 * Objects come from a pool, so each GetLodGroup needs one ReleaseLod, after which the level must
 * not be used.
 */
namespace Veyra.Stage.Streaming;

/// <summary>One level of detail of an object.</summary>
public sealed class CustomLod
{
    const uint CoarsestPriority = 103, Priority = 105;

    static readonly Stack<CustomLod> freePool = new();

    LodContentInstance? instance;
    int lodCount;
    /// <summary>
    /// historyState is the wanted state and isLoading the applied one, which stays true after
    /// loading for as long as the level is registered.
    /// </summary>
    bool historyState, isLoaded, isLoading, beCulling;

    CustomLod() { }

    public int Level { get; private set; }

    public bool IsShown => isLoading;

    public static void PreloadLodGroup(int count)
    {
        while (freePool.Count < count)
            freePool.Push(new CustomLod());
    }

    public static CustomLod GetLodGroup(LodContentInstance instance, int level, int levelCount)
    {
        // The other fields aren't set here, because Dispose has already reset them in a pooled
        // object.
        var lod = freePool.TryPop(out var free) ? free : new CustomLod();
        lod.instance = instance;
        lod.Level = level;
        lod.lodCount = levelCount;
        return lod;
    }

    public static void ReleaseLod(CustomLod lod)
    {
        lod.Dispose();
        freePool.Push(lod);
    }

    /// <summary>Sets whether the level is to be drawn. It takes effect at the next update.</summary>
    public void SetState(bool val) => historyState = val;

    public void Update()
    {
        if (historyState == isLoading)
            return;
        isLoading = historyState;
        foreach (var instance in this.instance!.instances)
            if (isLoading)
                EntityRender.Register(instance, Level == lodCount - 1 ? CoarsestPriority : Priority, out _, out _);
            else
                EntityRender.UnRegister(instance);
        foreach (var prefab in instance.prefabs)
            if (isLoading)
                PrefabRender.Register(prefab);
            else
                PrefabRender.UnRegister(prefab);
        // Meshes that are registered anew must be checked again.
        isLoaded = false;
    }

    public bool IsLoaded()
    {
        if (isLoaded)
            return true;
        if (!isLoading)
            return false;
        // Only meshes are waited for; templates don't delay the result.
        foreach (var instance in this.instance!.instances)
            if (!EntityRender.IsLoaded(instance))
                return false;
        isLoaded = true;
        // The view may have changed while the level wasn't registered, when SetBeCulling only
        // stores the value, so it is applied now.
        Hide(beCulling);
        return true;
    }

    /// <summary>
    /// Hides the level while it is out of view. This takes effect at once, so that there are no gaps when the camera turns.
    /// </summary>
    public void SetBeCulling(bool val)
    {
        if (val == beCulling)
            return;
        beCulling = val;
        if (isLoading)
            Hide(val);
    }

    public void Dispose()
    {
        historyState = false;
        // Unregisters the level if it is shown. This needs the instance, so it must come before
        // the field is cleared.
        Update();
        instance = null;
        isLoaded = false;
        beCulling = false;
    }

    void Hide(bool val)
    {
        foreach (var instance in instance!.instances)
            EntityRender.SetBeCulling(instance, val);
    }
}
