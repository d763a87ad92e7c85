using Engine.Cameras;
using Engine.Drawing;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.World.Cameras;

/// <summary>
/// The camera that all modes share. It is moved by changes rather than absolute values, so that several components can act in one frame.
/// Most methods need a target.
/// </summary>
public sealed partial class CameraKit
{
    internal CameraKit(CameraBrain brain, Transform manager)
    {
        RigBrain = brain;
        Root = manager;
        Camera = new SceneObject("VirtualMainCamera", manager, active: false) { Tag = "VirtualMainCamera" }.Add<VirtualCamera>();
    }

    /// <summary>Raised when pivot and arm length have been set anew, so that components forget what they had added.</summary>
    internal event Action? Placed;

    public CameraBrain RigBrain { get; }

    /// <summary>The virtual camera that the modes move.</summary>
    public VirtualCamera Camera { get; }

    public Transform CameraTrans => Camera.Transform;

    public Transform? CurrTarget { get; private set; }

    public Transform? PrevTarget { get; private set; }

    /// <summary>True if the pivot's offset is relative to the camera's direction instead of the target's.</summary>
    public bool PivotOffsetInScreenSpace { get; set; }

    /// <summary>True if the camera may roll sideways.</summary>
    public bool EnableZRotate { get; set; }

    /// <summary>True if the camera has reached its target; false while it moves to another one.</summary>
    public bool TargetSwitchDone { get; private set; } = true;

    /// <summary>True once the player has entered the world, so that the mouse can turn the camera.</summary>
    public bool TransitionDone { get; set; }

    public bool CanCameraInput { get; set; } = true;

    public bool IsInFirstPersonView { get; set; }

    public float HorizontalAngularSpeedMultiplier { get; set; } = 1;

    /// <summary>Offset of the pivot from the target. Components may add to it and must subtract the same later.</summary>
    public Vector3 PivotPosition { get; set; }

    /// <summary>Offset of the pivot that the camera's mode has set, without the additions of components.</summary>
    public Vector3 OriginalPivotPosition { get; set; }

    /// <summary>Length of the arm when nothing blocks the view.</summary>
    public float MaxArmLength { get; set; }

    /// <summary>Current distance from the pivot to the camera.</summary>
    public float OriginalArmLength { get; set; }

    public float OriginalFov { get; set; } = 50;

    public float MinVerticalAngle { get; set; }

    public float MaxVerticalAngle { get; set; }

    public float DeathEffectDuration { get; set; }

    public CameraUserConfig UserConfig { get; } = new();

    /// <summary>Intended rotation of the camera, without shakes and similar effects.</summary>
    public Quaternion TargetRot { get; private set; } = Quaternion.Identity;

    public Vector3 LookAtPoint => CurrTarget.Alive() is { } target ? PivotOf(target, PivotPosition, CameraTrans.Forward) : Vector3.Zero;

    public Vector3 CameraDesiredPos => LookAtPoint - CameraTrans.Forward * OriginalArmLength;

    /// <summary>Parent of all virtual cameras.</summary>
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

    /// <summary>
    /// Turns the camera around the target: horizontally around the world's vertical axis, vertically around the camera's own axis.
    /// </summary>
    public void UpdateRotAndPos(Quaternion deltaHoriRot, Quaternion deltaVertRot)
    {
        var before = ArmEnd();
        TargetRot = Quaternion.Normalize(deltaHoriRot * TargetRot * deltaVertRot);
        CameraTrans.Rotation = Quaternion.Normalize(deltaHoriRot * CameraTrans.Rotation * deltaVertRot);
        if (!EnableZRotate)
            CameraTrans.WorldAngles = CameraTrans.WorldAngles with { Z = 0 };
        CameraTrans.Position += ArmEnd() - before;
    }

    /// <summary>Returns the camera's position without shakes and similar effects.</summary>
    Vector3 ArmEnd()
    {
        var forward = Vector3.Transform(Vector3.UnitZ, TargetRot);
        return CameraMath.CalcPivotPosition(CurrTarget!.Position, PivotPosition, forward, Vector3.UnitY) - forward * OriginalArmLength;
    }

    Vector3 PivotOf(Transform target, Vector3 offset, Vector3 forward) =>
        PivotOffsetInScreenSpace ? CameraMath.CalcPivotPosition(target.Position, offset, forward, Vector3.UnitY) : target.ToWorld(offset);
}
