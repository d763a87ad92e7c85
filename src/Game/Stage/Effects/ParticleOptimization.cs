using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Effects;

/// <summary>Pauses a permanent effect while the camera is far away.</summary>
public sealed class ParticleOptimization : Behaviour
{
    readonly List<Component> seen = [];
    double lastCheckTime;

    /// <summary>Distance in metres from the camera beyond which the effect is paused.</summary>
    public float cullDistance = 20;

    public bool enableOptimization = true;

    /// <summary>Seconds between two checks of the distance.</summary>
    public float checkInterval = 0.5f;

    public bool isVisible { get; private set; } = true;

    protected override void Start()
    {
        var sources = new List<QuadSource>();
        var renderers = new List<MeshRenderer>();
        Object.GetAllInChildren(sources);
        Object.GetAllInChildren(renderers);
        seen.AddRange(sources);
        seen.AddRange(renderers);
    }

    protected override void Update()
    {
        if (!enableOptimization || Time.Now - lastCheckTime < checkInterval || Camera.Main is not { } camera)
            return;
        lastCheckTime = Time.Now;
        var visible = Vector3.Distance(camera.Transform.Position, Transform.Position) <= cullDistance;
        if (visible == isVisible)
            return;
        isVisible = visible;
        foreach (var part in seen)
            if (part.Alive() != null)
                part.IsEnabled = visible;
    }
}
