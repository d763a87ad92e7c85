/*
 * Picks a level for one thing by its distance from the camera and keeps the former level until the
 * new one is loaded. Update runs Select when the waiting time is over and then lets the levels
 * carry out their wishes. Visibility comes by another way: the frustum test calls OnVisible, which
 * asks occlusion culling or goes straight to OnOcclusion. Groups are pooled, so Dispose has to
 * take back all that Initialize registered.
 */
using Engine;

namespace Veyra.WorldScene;

/// A thing in the tile of a streamed scene: shows one of its levels, by the distance of the camera. The level that was
/// shown stays until the next one is loaded.
public sealed class CustomLodGroup
{
    static readonly Stack<CustomLodGroup> _freePool = new();

    readonly List<CustomLod> _lods = [];
    readonly CullingData _cullingData = new();
    LodGroupInstance? _groupInstance;
    /// <summary>
    /// The level last chosen, or -1 for none. It may still be loading while another one is shown.
    /// </summary>
    int _currentLOD = -1;
    double _time;
    /// <summary>
    /// The wait until the next Select. With a random 0.5, a rate of 0.5, a Delta of 0.02 and a
    /// strength of 10 it is 0.5 * 1.5 * 0.02 * 10 = 0.15.
    /// </summary>
    float _timeInterval;
    bool _isVisible = true;

    /// <summary>
    /// Bound once, as the culling data stays with the group through all its uses.
    /// </summary>
    CustomLodGroup() => (_cullingData.visibleHandler, _cullingData.occlusionHandler) = (OnVisible, OnOcclusion);

    public static void PreloadLodGroup(int count)
    {
        while (_freePool.Count < count)
            _freePool.Push(new CustomLodGroup());
    }

    public static CustomLodGroup GetLodGroup(LodGroupInstance instance)
    {
        var group = _freePool.TryPop(out var free) ? free : new CustomLodGroup();
        group.Initialize(instance);
        return group;
    }

    public static void ReleaseLodGroup(CustomLodGroup group)
    {
        group.Dispose();
        _freePool.Push(group);
    }

    public void Initialize(LodGroupInstance instance)
    {
        (_groupInstance, _isVisible, _currentLOD, _time, _timeInterval) = (instance, true, -1, 0, 0);
        _cullingData.bounds = instance.bounds;
        DetailFrustumCulling.Register(_cullingData);
        for (var i = 0; i < instance.lods.Length; i++)
            _lods.Add(CustomLod.GetLodGroup(instance.lods[i], i, instance.lods.Length));
        // With time and interval at 0 this selects at once, so loading starts without waiting for
        // a frame.
        Update();
    }

    public void Update()
    {
        if (Time.UnscaledNow - _time >= _timeInterval)
            Select();
        foreach (var level in _lods)
            level.Update();
    }

    /// <summary>
    /// With no level chosen there is nothing to wait for.
    /// </summary>
    public bool IsLoaded() => _currentLOD < 0 || _lods[_currentLOD].IsLoaded();

    /// 1 at its footprint, less with the distance on the ground. Never so little that nothing of a house would be left.
    public float GetDisRateInCamera()
    {
        var bounds = _groupInstance!.bounds;
        var away = bounds.Center - StreamingSceneManager.WorldCameraCenterPosition;
        var size = bounds.Size;
        // Measured from the footprint's edge, taking half the longer side off. A house of 20 by 10
        // whose center is 60 away has a distance of 50; with a DetailDistance of 200 its rate is
        // 0.75.
        var distance = MathF.Sqrt(away.X * away.X + away.Z * away.Z) - MathF.Max(size.X, size.Z) / 2;
        return MathF.Max(1 - MathF.Max(distance, 0) / StreamingSceneManager.DetailDistance, StreamingSceneManager.lodMinCulling);
    }

    public void OnVisible(bool val)
    {
        // The frustum test reports in every pass, but just a change may go on.
        if (val == _isVisible)
            return;
        _isVisible = val;
        if (!StreamingSceneManager.isOpenOcclusionCulling)
            OnOcclusion(val);
        else if (val)
            OcclusionCulling.Register(_cullingData);
        else
            OcclusionCulling.UnRegister(_cullingData);
    }

    public void OnOcclusion(bool val)
    {
        foreach (var level in _lods)
            level.SetBeCulling(!val);
    }

    public void Dispose()
    {
        foreach (var level in _lods)
            CustomLod.ReleaseLod(level);
        _lods.Clear();
        // Done whatever the visibility was, or a pooled group could still be called for its former
        // thing.
        OcclusionCulling.UnRegister(_cullingData);
        DetailFrustumCulling.UnRegister(_cullingData);
        _groupInstance = null;
    }

    void Select()
    {
        _time = Time.UnscaledNow;
        var rate = GetDisRateInCamera();
        var levels = _groupInstance!.lods;
        _currentLOD = 0;
        // With heights 0.6, 0.3 and 0.1, a rate of 0.4 passes over the first and stops at level 1.
        // A rate of 0.05 passes over all three, so the index becomes -1 and nothing is shown.
        while (_currentLOD < levels.Length && levels[_currentLOD].screenRelativeTransitionHeight >= rate)
            _currentLOD++;
        if (_currentLOD == levels.Length)
            _currentLOD = -1;
        if (_currentLOD < 0)
            foreach (var level in _lods)
                level.SetState(false);
        else
        {
            var chosen = _lods[_currentLOD];
            chosen.SetState(true);
            // A level chosen just now is not registered before the Update that follows, so it
            // answers no, and the others keep their state until a later Select. Several levels can
            // thus be wanted at once.
            if (chosen.IsLoaded())
                foreach (var level in _lods)
                    level.SetState(level == chosen);
        }
        // Spread over the next frames, the nearer the sooner.
        _timeInterval = MathF.Max(Random.Shared.NextSingle(), 0.01f) * (2 - rate) * Time.Delta * StreamingSceneManager.lodGroupTimeStrength;
    }
}
