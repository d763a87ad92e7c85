namespace CitySim.Core;

/// <summary>Copies the places of scene objects to the entities that stand for them.</summary>
[UpdateIn<MainThreadInitGroup>]
public sealed class CopyTransformFromSceneObjectSystem : GameSystem
{
    /// <summary>Length in seconds of the previous frame, during which the objects moved to where they are now.</summary>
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
