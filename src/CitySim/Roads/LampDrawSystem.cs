namespace CitySim.Roads;

/// <summary>Draws the traffic lights' lamps once per frame and hides them while the system is stopped.</summary>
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
