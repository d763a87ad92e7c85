namespace Veyra.Play.Activities;

/// <summary>Base class of objects that the player uses with a fixed camera, until the player leaves or is interrupted.</summary>
public abstract class CloseLook : FSCHandler
{
    protected readonly EventListener keys = new();

    PlayerController? looking;

    protected bool IsOn => looking != null;

    /// <summary>Position of the camera and its direction in degrees, relative to the object.</summary>
    protected abstract (Vector3 Place, Vector3 Turn) Eye { get; }

    /// <summary>Maximum angles in degrees by which the player can turn the camera.</summary>
    protected virtual (float Up, float Down, float Aside) Limits => default;

    protected abstract float Lens { get; }

    public override void OnStartSpecialInteract(PlayerController player)
    {
        if (looking != null)
            return;
        looking = player;
        player.FsmComp.ChangeState<NewInteractState>();
        CameraManager.SwitchCameraMode(CameraMode.Fixed);
        if (CameraManager.CurrentModeImpl is FixedMode view)
        {
            var eye = new SceneObject("Eye", Transform).Transform;
            (eye.LocalPosition, eye.LocalRotation) = (Eye.Place, Angles.ToRotation(Eye.Turn));
            view.InitFixedCamera(eye, -Limits.Up, Limits.Down, -Limits.Aside, Limits.Aside);
            eye.Object.Destroy();
            CameraManager.CameraKit.Camera.FieldOfView = Lens;
        }
        // Hide the player, whose body would block the view.
        player.SetHidden(this, true);
        Begin();
    }

    protected abstract void Begin();

    protected abstract void End();

    protected override void Update()
    {
        if (looking != null && looking.Alive()?.FsmComp.CurrentState is not NewInteractState)
            Leave();
    }

    protected override void OnDisable() => Leave();

    protected void Leave()
    {
        if (looking == null)
            return;
        var player = looking.Alive();
        looking = null;
        keys.StopListening();
        End();
        if (player == null)
            return;
        player.SetHidden(this, false);
        if (CameraManager.CurrentMode == CameraMode.Fixed)
        {
            CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
            CameraManager.SwitchTarget(player.Transform, true, false);
        }
        if (player.FsmComp.CurrentState is NewInteractState)
            player.FsmComp.ChangeState<MoveState>();
    }

    protected static void ShowTip(string id, string before, KeyGuideType key, string letter, string after) =>
        EventManager.SendEvent(TipEvents.ShowCommonTip, new KeyTipInfo
        {
            TipId = id, tip1 = before, tip2 = after, keyList = [new KeyToast(key, KeyCaps.Of(letter))],
        });

    protected static void HideTip(string id) => EventManager.SendEvent(TipEvents.HideCommonTip, id);
}
