/*
 * Show creates the camera's object and then assigns the subject, which Start needs to measure the
 * meshes and collect the particles. Update places the camera anew each frame.
 */
using System.Numerics;
using Engine.Drawing;

namespace Veyra.Desktop;

/// <summary>Circles around an object and shows all of it, until the object is destroyed. Withdraws as its particles spread.</summary>
sealed class CirclingCamera : Behaviour
{
    const float Pitch = 20, DegreesPerSecond = 15;

    readonly List<Particles> particles = [];
    SceneObject subject = null!;
    Bounds bounds;

    internal static void Show(SceneObject subject) =>
        new SceneObject("Eye") { Tag = "MainCamera" }.Add<Camera>().Object.Add<CirclingCamera>().subject = subject;

    protected override void Start()
    {
        var parts = new List<MeshRenderer>();
        subject.GetAllInChildren(parts);
        subject.GetAllInChildren(particles);
        bounds = parts.Where(static part => part.Mesh != null).Aggregate(Bounds.Empty, static (all, part) => all.With(part.WorldBounds));
        if (bounds.IsEmpty)
            bounds = Bounds.Around(Vector3.Zero, Vector3.One);
    }

    protected override void Update()
    {
        if (subject.IsDestroyed)
        {
            Object.Destroy();
            return;
        }
        // The box only grows, so the distance doesn't shrink again when particles fade.
        foreach (var cloud in particles)
            bounds = bounds.With(cloud.WorldBounds);
        // The angle comes from the clock, not from a sum over frames: 360 / 15 makes 24 seconds
        // per circle.
        Transform.Rotation = Angles.ToRotation(new Vector3(Pitch, 180 + (float)Time.Now * DegreesPerSecond, 0));
        // The distance is the box's diagonal: a box of 2 by 3 by 6 is seen from 7 units away.
        Transform.Position = bounds.Center - Transform.Forward * bounds.Size.Length();
    }
}
