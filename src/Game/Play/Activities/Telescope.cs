namespace Veyra.Play.Activities;

/// The player looks around through it, nearer and nearer by the wheel, until he has seen enough.
public sealed class Telescope : FSCHandler
{
    const string Tip = "EscapeInteract";

    /// Seen from the telescope, whose lens looks against its forward axis.
    static readonly Vector3 lens = new(0, 1.56f, -0.5f);

    /// Degrees to both sides, and of the first view.
    const float Up = -50, Down = 45, Aside = 85, FirstLens = 30;

    readonly EventListener keys = new();
    PlayerController? looking;

    public override void OnStartSpecialInteract(PlayerController player)
    {
        if (looking != null)
            return;
        looking = player;
        player.FsmComp.ChangeState<NewInteractState>();
        InputManager.EnterMode<TelescopeMode>();
        keys.ListenInput(InputEventId.OnEscape, Leave);
        EventManager.SendEvent(TipEvents.ShowCommonTip, new KeyTipInfo
            { TipId = Tip, tip1 = "#按下", tip2 = "#停下来", keyList = [new KeyToast(KeyGuideType.Letter, "Esc")] });
        CameraManager.SwitchCameraMode(CameraMode.Fixed);
        if (CameraManager.CurrentModeImpl is not FixedMode view)
            return;
        var eye = new SceneObject("Eye", Transform).Transform;
        eye.SetPose(Transform.ToWorld(lens), Angles.ToRotation(new Vector3(0, Transform.WorldAngles.Y + 180, 0)));
        view.InitFixedCamera(eye, Up, Down, -Aside, Aside);
        eye.Object.Destroy();
        CameraManager.CameraKit.Camera.FieldOfView = FirstLens;
    }

    /// A hit or a teleport takes him away from it, too.
    protected override void Update()
    {
        if (looking != null && looking.Alive()?.FsmComp.CurrentState is not NewInteractState)
            Leave();
    }

    protected override void OnDisable() => Leave();

    void Leave()
    {
        if (looking == null)
            return;
        var player = looking.Alive();
        looking = null;
        keys.StopListening();
        InputManager.ExitMode<TelescopeMode>();
        EventManager.SendEvent(TipEvents.HideCommonTip, Tip);
        if (player == null)
            return;
        if (CameraManager.CurrentMode == CameraMode.Fixed)
        {
            CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
            CameraManager.SwitchTarget(player.Transform, true, false);
        }
        if (player.FsmComp.CurrentState is NewInteractState)
            player.FsmComp.ChangeState<MoveState>();
    }
}
