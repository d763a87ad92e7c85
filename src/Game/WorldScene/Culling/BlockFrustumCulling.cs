using Engine.Drawing;

namespace Veyra.WorldScene;

/// For whole tiles. Closed unless somebody opens it: calls then do nothing.
public static class BlockFrustumCulling
{
    static IFrustumCulling? _frustumCulling;

    public static bool IsOpen { get; private set; }

    /// What is registered stays registered with a new camera.
    public static void Initialize(Camera camera, bool isOpen)
    {
        IsOpen = isOpen;
        if (isOpen)
            (_frustumCulling ??= new ThreadingFrustumCulling()).Initialize(camera);
    }

    public static void Register(CullingData data)
    {
        if (IsOpen)
            _frustumCulling!.Register(data);
    }

    public static void UnRegister(CullingData data) => _frustumCulling?.UnRegister(data);

    public static void Culling()
    {
        if (IsOpen)
            _frustumCulling!.Culling();
    }

    public static void Dispose() => _frustumCulling?.Dispose();
}
