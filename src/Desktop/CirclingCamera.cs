using System.Numerics;
using Engine.Drawing;

namespace Veyra.Desktop;

/// <summary>Circles around its parent object and shows all of it.</summary>
sealed class CirclingCamera : Behaviour
{
    const float Pitch = 20, DegreesPerSecond = 15;

    /// <summary>Box around objects that consist of effects, which have no size before they begin.</summary>
    static readonly Bounds small = Bounds.Around(Vector3.Zero, Vector3.One);

    Bounds subject;

    internal static void Show(SceneObject subject) =>
        new SceneObject("Eye", subject.Transform) { Tag = "MainCamera" }.Add<Camera>().Object.Add<CirclingCamera>();

    protected override void Start()
    {
        var parts = new List<MeshRenderer>();
        Transform.Parent!.Object.GetAllInChildren(parts);
        subject = parts.Aggregate(Bounds.Empty, static (all, part) => all.With(part.WorldBounds));
        if (subject.IsEmpty)
            subject = small;
    }

    protected override void Update()
    {
        Transform.Rotation = Angles.ToRotation(new Vector3(Pitch, 180 + (float)Time.Now * DegreesPerSecond, 0));
        Transform.Position = subject.Center - Transform.Forward * (subject.Size.Length() * 0.8f);
    }
}
