using System.Numerics;
using Engine.Drawing;

namespace Veyra.Desktop;

/// <summary>Circles around an object and shows all of it, until the object is destroyed.</summary>
sealed class CirclingCamera : Behaviour
{
    const float Pitch = 20, DegreesPerSecond = 15;

    /// <summary>Box around objects that consist of effects, which have no size before they begin.</summary>
    static readonly Bounds small = Bounds.Around(Vector3.Zero, Vector3.One);

    SceneObject subject = null!;
    Bounds bounds;

    internal static void Show(SceneObject subject) =>
        new SceneObject("Eye") { Tag = "MainCamera" }.Add<Camera>().Object.Add<CirclingCamera>().subject = subject;

    protected override void Start()
    {
        var parts = new List<MeshRenderer>();
        subject.GetAllInChildren(parts);
        bounds = parts.Where(static part => part.Mesh != null).Aggregate(Bounds.Empty, static (all, part) => all.With(part.WorldBounds));
        if (bounds.IsEmpty)
            bounds = small;
    }

    protected override void Update()
    {
        if (subject.IsDestroyed)
            Object.Destroy();
        Transform.Rotation = Angles.ToRotation(new Vector3(Pitch, 180 + (float)Time.Now * DegreesPerSecond, 0));
        Transform.Position = bounds.Center - Transform.Forward * bounds.Size.Length();
    }
}
