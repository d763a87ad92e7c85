namespace CitySim.Core;

/// Entities of scene objects are where those are.
[UpdateIn<MainThreadInitGroup>]
public sealed class CopyTransformFromSceneObjectSystem : GameSystem
{
    /// Seconds of the frame before this one, in which all came where they are now.
    float passed;

    protected override void OnUpdate()
    {
        foreach (var authoring in RuntimeEntityAuthoring.Running)
            authoring.CopyTransform(World);
        foreach (var marker in CarMarker.Running)
            marker.Measure(passed);
        passed = Time.Delta;
    }
}
