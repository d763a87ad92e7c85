/*
 * Keeps the instances of one level registered with EntityRender while the level is wanted, and
 * tells when all of them are loaded. SetState notes the wish, Update carries it out, and IsLoaded
 * can say yes only after that. Objects are pooled, and ReleaseLod unregisters before it puts one
 * back.
 */
namespace Veyra.WorldScene;

/// One level of detail of a thing.
public sealed class CustomLod
{
    /// <summary>
    /// Of three levels, level 2 registers with 103, levels 0 and 1 with 105.
    /// </summary>
    const uint CoarsestPriority = 103, Priority = 105;

    static readonly Stack<CustomLod> _freePool = new();

    LodContentInstance? _instance;
    int _lodCount;
    /// <summary>
    /// _isLoading means registered and stays true after loading; _isLoaded merely remembers a yes
    /// of IsLoaded.
    /// </summary>
    bool _historyState, _isLoaded, _isLoading, _beCulling;

    CustomLod() { }

    public int Level { get; private set; }

    public static void PreloadLodGroup(int count)
    {
        while (_freePool.Count < count)
            _freePool.Push(new CustomLod());
    }

    public static CustomLod GetLodGroup(LodContentInstance instance, int level, int levelCount)
    {
        var lod = _freePool.TryPop(out var free) ? free : new CustomLod();
        (lod._instance, lod.Level, lod._lodCount) = (instance, level, levelCount);
        return lod;
    }

    public static void ReleaseLod(CustomLod lod)
    {
        lod.Dispose();
        _freePool.Push(lod);
    }

    /// Whether it is to be drawn. Holds from the next update on.
    public void SetState(bool val) => _historyState = val;

    public void Update()
    {
        // Lets just a change of the wish through, so that no instance is registered or
        // unregistered twice in a row.
        if (_historyState == _isLoading)
            return;
        _isLoading = _historyState;
        foreach (var instance in _instance!.instances)
            if (_isLoading)
                EntityRender.Register(instance, Level == _lodCount - 1 ? CoarsestPriority : Priority, out _, out _);
            else
                EntityRender.UnRegister(instance);
        _isLoaded = false;
    }

    public bool IsLoaded()
    {
        if (_isLoaded)
            return true;
        if (!_isLoading)
            return false;
        // One missing instance is enough for a no. A level without instances counts as loaded.
        foreach (var instance in _instance!.instances)
            if (!EntityRender.IsLoaded(instance))
                return false;
        return _isLoaded = true;
    }

    /// At once: who turns round must not see gaps.
    public void SetBeCulling(bool val)
    {
        if (val == _beCulling)
            return;
        _beCulling = val;
        if (_isLoading)
            foreach (var instance in _instance!.instances)
                EntityRender.SetBeCulling(instance, val);
    }

    public void Dispose()
    {
        // Unregisters through Update, which still needs _instance; that is why the fields are
        // reset afterwards.
        _historyState = false;
        Update();
        (_instance, _isLoaded, _beCulling) = (null, false, false);
    }
}
