namespace CitySim.Core;

/// Entities of scene objects are where those are.
[UpdateIn<MainThreadInitGroup>]
public sealed class CopyTransformFromSceneObjectSystem : GameSystem
{
    protected override void OnUpdate()
    {
        foreach (var authoring in RuntimeEntityAuthoring.Running)
            authoring.CopyTransform(World);
        foreach (var marker in CarMarker.Running)
            marker.Measure(Time.Delta);
    }
}
