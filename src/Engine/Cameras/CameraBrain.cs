using Engine.Drawing;

namespace Engine.Cameras;

/// <summary>
/// Moves the camera on its object to the live virtual camera, and blends when another one becomes live. Without a virtual camera, the
/// camera is switched off. Behaviours that move virtual cameras in LateUpdate need a lower run order.
/// </summary>
[RunOrder(-50)]
public sealed class CameraBrain : Behaviour
{
    public const string AnyCamera = "**ANY CAMERA**";

    VirtualCamera? live;
    string liveName = "";
    CameraBlend blend;
    float blendTime;
    (Vector3 Position, Quaternion Rotation, float FieldOfView) from;

    public CameraBlend DefaultBlend { get; set; } = new(BlendStyle.EaseInOut, 0.6f);

    /// <summary>Blends for certain cameras. The first that matches replaces <see cref="DefaultBlend"/>.</summary>
    public List<CustomBlend> CustomBlends { get; } = [];

    public Camera Output { get; private set; } = null!;

    /// <summary>Starts a blend from the current view. Call it before the live camera jumps to another place.</summary>
    public void BlendFromHere()
    {
        if (live is null)
            return;
        from = (Transform.Position, Transform.Rotation, Output.FieldOfView);
        blend = DefaultBlend;
        blendTime = 0;
    }

    protected override void Awake() => Output = Object.GetOrAdd<Camera>();

    protected override void LateUpdate()
    {
        var next = VirtualCamera.Live;
        Output.IsEnabled = next != null;
        if (!ReferenceEquals(next, live))
            SwitchTo(next);
        if (next == null)
            return;
        next.Aim();
        blendTime += Time.Delta;
        var share = blend.ShareAt(blendTime);
        var position = next.Transform.Position;
        var rotation = next.Transform.Rotation;
        if (share < 1)
        {
            position = Vector3.Lerp(from.Position, position, share);
            rotation = Quaternion.Slerp(from.Rotation, rotation, share);
        }
        Transform.SetPose(position, rotation);
        Output.Subject = share < 1 ? default : next.Subject;
        Output.FieldOfView = float.Lerp(from.FieldOfView, next.FieldOfView, share);
    }

    /// <summary>Blends from the current view, so that an interrupted blend doesn't jump.</summary>
    void SwitchTo(VirtualCamera? next)
    {
        var name = next?.Object.Name ?? "";
        BlendFromHere();
        blend = live is null || next is null ? CameraBlend.Cut : BlendFor(liveName, name);
        live = next;
        liveName = name;
    }

    CameraBlend BlendFor(string fromName, string toName)
    {
        foreach (var custom in CustomBlends)
            if ((custom.From == AnyCamera || custom.From == fromName) && (custom.To == AnyCamera || custom.To == toName))
                return custom.Blend;
        return DefaultBlend;
    }
}
