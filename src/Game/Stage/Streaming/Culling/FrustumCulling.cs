using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>Base class of static view cullers, one for each derived class. While a culler is switched off, all calls are ignored.</summary>
public abstract class FrustumCulling<TSelf>
{
    static IFrustumCulling? frustumCulling;

    public static bool IsOpen { get; private set; }

    /// <summary>Sets the camera and whether the culler is active. Registered boxes are kept.</summary>
    public static void Initialize(Camera camera, bool isOpen)
    {
        IsOpen = isOpen;
        if (isOpen)
            (frustumCulling ??= new ThreadingFrustumCulling()).Initialize(camera);
    }

    public static void Register(CullingData data)
    {
        if (IsOpen)
            frustumCulling!.Register(data);
    }

    public static void UnRegister(CullingData data) => frustumCulling?.UnRegister(data);

    public static void Culling()
    {
        if (IsOpen)
            frustumCulling!.Culling();
    }

    public static void OnDrawGizmos()
    {
        if (IsOpen)
            frustumCulling!.OnDrawGizmos();
    }

    public static void Dispose() => frustumCulling?.Dispose();
}
