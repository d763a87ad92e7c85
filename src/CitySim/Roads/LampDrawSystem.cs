namespace CitySim.Roads;

/// Shows what the traffic lights show.
[UpdateIn<PresentationGroup>, Manual]
public sealed class LampDrawSystem : GameSystem
{
    public DrawnLamps? Drawn { get; set; }

    protected override void OnUpdate() => Drawn?.Draw();

    protected override void OnStartRunning() => SetDrawn(true);

    protected override void OnStopRunning() => SetDrawn(false);

    protected override void OnDestroy() => Drawn?.Root.Alive()?.DestroyNow();

    void SetDrawn(bool isDrawn)
    {
        if (Drawn?.Root.Alive() is { } root)
            root.IsActive = isDrawn;
    }
}
