using Engine.Cameras;
using Engine.Drawing;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.World.Cameras;

/// The one rig that all modes steer. The camera moves only by changes, so that several components and tweens can act on
/// it in one frame. Placing it needs a target.
public sealed partial class CameraKit
{
    internal CameraKit(CameraBrain brain, Transform manager)
    {
        RigBrain = brain;
        Root = manager;
        Camera = new SceneObject("VirtualMainCamera", manager, active: false) { Tag = "VirtualMainCamera" }.Add<VirtualCamera>();
    }

    /// The pivot and the arm are new: what a component had added to them is gone.
    internal event Action? Placed;

    public CameraBrain RigBrain { get; }

    /// What the modes and the player's own view steer.
    public VirtualCamera Camera { get; }

    public Transform CameraTrans => Camera.Transform;

    public Transform? CurrTarget { get; private set; }

    public Transform? PrevTarget { get; private set; }

    /// The pivot's offset counts from how the camera looks, not from how the target stands.
    public bool PivotOffsetInScreenSpace { get; set; }

    /// Without it the camera is kept upright.
    public bool EnableZRotate { get; set; }

    /// False while the view goes over to another target.
    public bool TargetSwitchDone { get; private set; } = true;

    /// He has arrived in the world: the mouse may turn the camera.
    public bool TransitionDone { get; set; }

    public bool CanCameraInput { get; set; } = true;

    public bool IsInFirstPersonView { get; set; }

    public float HorizontalAngularSpeedMultiplier { get; set; } = 1;

    /// From the target. Components may add to it, and take out again what they added.
    public Vector3 PivotPosition { get; set; }

    /// What the mode wants it to be.
    public Vector3 OriginalPivotPosition { get; set; }

    /// What the arm has where nothing is in the way.
    public float MaxArmLength { get; set; }

    /// From the pivot back to the camera, as it is now.
    public float OriginalArmLength { get; set; }

    public float OriginalFov { get; set; } = 50;

    public float MinVerticalAngle { get; set; }

    public float MaxVerticalAngle { get; set; }

    public float DeathEffectDuration { get; set; }

    public CameraUserConfig UserConfig { get; } = new();

    /// How the rig means to look. Shakes and walls move the camera off, not this.
    public Quaternion TargetRot { get; private set; } = Quaternion.Identity;

    public Vector3 LookAtPoint => CurrTarget.Alive() is { } target ? PivotOf(target, PivotPosition, CameraTrans.Forward) : Vector3.Zero;

    public Vector3 CameraDesiredPos => LookAtPoint - CameraTrans.Forward * OriginalArmLength;

    /// The cameras of modes and designers hang here.
    internal Transform Root { get; }

    internal async Task OnInit()
    {
        SensitivityCfg = await CameraManager.LoadConfig<CameraSensitivityConfig>("CameraSensitivityConfig");
        InitSensitivity();
    }

    public void SetTarget(Transform target)
    {
        CurrTarget = target;
        EventManager.SendEvent(CameraEvents.CameraTargetSwitched, target);
    }

    public void ToggleCameraCullingMask(int layers, bool isVisible)
    {
        var output = RigBrain.Output;
        output.CullingMask = isVisible ? output.CullingMask | layers : output.CullingMask & ~layers;
    }

    /// Turns with the target in the middle: sideways about the world's axis, up and down about the camera's own.
    public void UpdateRotAndPos(Quaternion deltaHoriRot, Quaternion deltaVertRot)
    {
        var before = ArmEnd();
        TargetRot = Quaternion.Normalize(deltaHoriRot * TargetRot * deltaVertRot);
        CameraTrans.Rotation = Quaternion.Normalize(deltaHoriRot * CameraTrans.Rotation * deltaVertRot);
        if (!EnableZRotate)
            CameraTrans.WorldAngles = CameraTrans.WorldAngles with { Z = 0 };
        CameraTrans.Position += ArmEnd() - before;
    }

    /// Where the camera would be if nothing moved it off.
    Vector3 ArmEnd()
    {
        var forward = Vector3.Transform(Vector3.UnitZ, TargetRot);
        return CameraMath.CalcPivotPosition(CurrTarget!.Position, PivotPosition, forward, Vector3.UnitY) - forward * OriginalArmLength;
    }

    Vector3 PivotOf(Transform target, Vector3 offset, Vector3 forward) =>
        PivotOffsetInScreenSpace ? CameraMath.CalcPivotPosition(target.Position, offset, forward, Vector3.UnitY) : target.ToWorld(offset);
}
