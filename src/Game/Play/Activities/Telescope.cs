namespace Veyra.Play.Activities;

/// <summary>A telescope. The player looks around and zooms with the mouse wheel.</summary>
public sealed class Telescope : CloseLook
{
    const string Tip = "EscapeInteract";

    /// <summary>The camera is turned by 180 degrees, because the telescope points backwards on its object.</summary>
    protected override (Vector3, Vector3) Eye => (new(0, 1.56f, -0.5f), new(0, 180, 0));

    protected override (float, float, float) Limits => (50, 45, 85);

    protected override float Lens => 30;

    protected override void Begin()
    {
        InputManager.EnterMode<TelescopeMode>();
        keys.ListenInput(InputEventId.OnEscape, Leave);
        ShowTip(Tip, "#按下", KeyGuideType.Letter, KeyCaps.Back, "#停下来");
    }

    protected override void End()
    {
        InputManager.ExitMode<TelescopeMode>();
        HideTip(Tip);
    }
}
