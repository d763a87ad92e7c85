namespace Veyra.Stage.Streaming;

/// <summary>
/// An object in a streamed tile. It shows one of its levels of detail, depending on the camera's distance. The previous level stays visible
/// until the next one is loaded.
/// </summary>
public sealed class CustomLodGroup
{
    static readonly Stack<CustomLodGroup> freePool = new();

    readonly List<CustomLod> lods = [];
    readonly CullingData cullingData = new();
    LodGroupInstance? groupInstance;
    int currentLOD = -1;
    double time;
    float timeInterval;
    bool isVisible = true, isTested;

    CustomLodGroup()
    {
        cullingData.visibleHandler = OnVisible;
        cullingData.occlusionHandler = OnOcclusion;
    }

    public static void PreloadLodGroup(int count)
    {
        while (freePool.Count < count)
            freePool.Push(new CustomLodGroup());
    }

    public static CustomLodGroup GetLodGroup(LodGroupInstance instance)
    {
        var group = freePool.TryPop(out var free) ? free : new CustomLodGroup();
        group.Initialize(instance);
        return group;
    }

    public static void ReleaseLodGroup(CustomLodGroup group)
    {
        group.Dispose();
        freePool.Push(group);
    }

    public void Initialize(LodGroupInstance instance)
    {
        groupInstance = instance;
        isVisible = true;
        currentLOD = -1;
        time = 0;
        timeInterval = 0;
        cullingData.bounds = instance.bounds;
        DetailFrustumCulling.Register(cullingData);
        for (var i = 0; i < instance.lods.Length; i++)
            lods.Add(CustomLod.GetLodGroup(instance.lods[i], i, instance.lods.Length));
        Update();
    }

    public void Update()
    {
        FollowSwitch();
        if (Time.UnscaledNow - time >= timeInterval)
            Select();
        foreach (var level in lods)
            level.Update();
    }

    /// <summary>Updates the object if it is the one that was removed or restored.</summary>
    internal void Refresh(int number)
    {
        if (groupInstance!.number != number)
            return;
        Select();
        // Objects that aren't drawn in a batch would otherwise stay visible for a moment.
        OnOcclusion(isVisible && currentLOD >= 0);
        foreach (var level in lods)
            level.Update();
    }

    public bool IsLoaded() => currentLOD < 0 || lods[currentLOD].IsLoaded();

    /// <summary>Returns whether the current level is loaded and no other level is still visible.</summary>
    public bool IsSettled()
    {
        for (var i = 0; i < lods.Count; i++)
            if (i != currentLOD && lods[i].IsShown)
                return false;
        return IsLoaded();
    }

    /// <summary>
    /// Returns a factor for the object's size on the screen: 1 at its position, and less with the horizontal distance. It has a minimum, so
    /// that houses always keep some detail.
    /// </summary>
    public float GetDisRateInCamera()
    {
        var bounds = groupInstance!.bounds;
        var away = bounds.Center - StreamingSceneManager.WorldCameraCenterPosition;
        var size = bounds.Size;
        var distance = MathF.Sqrt(away.X * away.X + away.Z * away.Z) - MathF.Max(size.X, size.Z) / 2;
        return MathF.Max(1 - MathF.Max(distance, 0) / StreamingSceneManager.DetailDistance, StreamingSceneManager.lodMinCulling);
    }

    public void OnVisible(bool val)
    {
        if (val == isVisible)
            return;
        isVisible = val;
        FollowSwitch();
        if (!isTested)
            OnOcclusion(val);
    }

    public void OnOcclusion(bool val)
    {
        foreach (var level in lods)
            level.SetBeCulling(!val);
    }

    public void Dispose()
    {
        foreach (var level in lods)
            CustomLod.ReleaseLod(level);
        lods.Clear();
        if (isTested)
            OcclusionCulling.UnRegister(cullingData);
        isTested = false;
        DetailFrustumCulling.UnRegister(cullingData);
        groupInstance = null;
    }

    /// <summary>
    /// Starts or stops the occlusion test. Only objects in the camera's view are tested, and only while the test is switched on.
    /// </summary>
    void FollowSwitch()
    {
        var isWanted = isVisible && OcclusionCulling.IsOpen;
        if (isWanted == isTested)
            return;
        isTested = isWanted;
        if (isTested)
        {
            OcclusionCulling.Register(cullingData);
            return;
        }
        OcclusionCulling.UnRegister(cullingData);
        OnOcclusion(isVisible);
    }

    void Select()
    {
        time = Time.UnscaledNow;
        var rate = GetDisRateInCamera();
        var levels = groupInstance!.lods;
        currentLOD = 0;
        while (currentLOD < levels.Length && levels[currentLOD].screenRelativeTransitionHeight >= rate)
            currentLOD++;
        if (currentLOD == levels.Length || TakenOut.Numbers.Contains(groupInstance.number))
            currentLOD = -1;
        if (currentLOD < 0)
            foreach (var level in lods)
                level.SetState(false);
        else
        {
            var chosen = lods[currentLOD];
            chosen.SetState(true);
            if (chosen.IsLoaded())
                foreach (var level in lods)
                    level.SetState(level == chosen);
        }
        // The next check is delayed by a random time, which is shorter for near objects. This spreads the work over several frames.
        timeInterval = MathF.Max(Random.Shared.NextSingle(), 0.01f) * (2 - rate) * Time.Delta * StreamingSceneManager.lodGroupTimeStrength;
    }
}
