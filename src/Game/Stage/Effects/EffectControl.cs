using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Effects;

/// <summary>Root component of an effect. It controls all its particles and lights.</summary>
public sealed class EffectControl : Component
{
    /// <summary>Duration in milliseconds of an effect without particles.</summary>
    const int UsualTime = 3000;

    readonly List<Particles> particles = [];
    readonly List<Lamp> lamps = [];
    readonly List<SceneObject> parts = [];

    /// <summary>Duration in milliseconds, or 0 to derive it from the particles.</summary>
    public int endingTime;

    public EEffectDirection direction;

    bool freezeX, freezeY, freezeZ;
    Vector3 boundAngles;

    /// <summary>Number of times the object was freed. References to earlier uses are recognised by it.</summary>
    internal int Use { get; private set; }

    /// <summary>Address of the effect's template.</summary>
    internal string Path { get; private set; } = "";

    /// <summary>Total duration in milliseconds.</summary>
    public int freeTimeMillSecond
    {
        get
        {
            if (endingTime == 0)
            {
                var longest = 0f;
                foreach (var part in particles)
                    longest = MathF.Max(longest, part.Delay + part.Length + part.Life.Y);
                endingTime = longest > 0 ? (int)(longest * 1000) : UsualTime;
            }
            return endingTime;
        }
    }

    /// <summary>Plays the effect from the beginning, or from the given number of physics steps on.</summary>
    public void Play(int frame = 0)
    {
        foreach (var part in particles)
        {
            part.IsEmitting = true;
            part.Restart(frame * Time.StepLength);
        }
        foreach (var lamp in lamps)
        {
            lamp.IsEnabled = true;
            lamp.Restart();
        }
    }

    /// <summary>Stops creating particles and switches the lights off. Existing particles remain until they end.</summary>
    public void Stop()
    {
        foreach (var part in particles)
            part.IsEmitting = false;
        foreach (var lamp in lamps)
            lamp.IsEnabled = false;
    }

    /// <summary>Sets the speed of the effect: 1 is normal, 0 pauses it.</summary>
    public void ChangePlaySpeed(float speed)
    {
        foreach (var part in particles)
            part.Pace = speed;
    }

    public void SetLayer(int layer)
    {
        foreach (var part in parts)
            part.Layer = layer;
    }

    /// <summary>Keeps the current angles around the given axes, even if the parent rotates.</summary>
    public void FreezeRotation(bool x, bool y, bool z)
    {
        freezeX = x;
        freezeY = y;
        freezeZ = z;
        boundAngles = Transform.WorldAngles;
    }

    /// <summary>
    /// Places the effect relative to an object and rotates it along a direction. If a time in milliseconds is given, the effect ends after
    /// it.
    /// </summary>
    public void Bind(Transform? trans, Vector3 offset, EEffectBindType bindType, int time, Vector3 dir, Vector3 scale)
    {
        Transform.SetParent(null);
        Transform.LocalScale = scale;
        if (bindType == EEffectBindType.DesignatedPoint || bindType == EEffectBindType.Local && trans == null)
            Transform.Position = offset;
        else if (bindType != EEffectBindType.Surround && trans != null)
            Transform.Position = bindType == EEffectBindType.Local ? trans.ToWorld(offset) : trans.Position + offset;
        if (bindType == EEffectBindType.Local)
            Transform.SetParent(trans);
        if (direction != EEffectDirection.None && dir != default)
            Transform.Rotation = Angles.Looking(direction == EEffectDirection.forward ? dir : -dir, trans?.Up ?? Vector3.UnitY);
        boundAngles = Transform.WorldAngles;
        if (time >= 0)
            EffectManager.Free(new Effect(this), time);
    }

    /// <summary>Prepares the effect for its next use. It stays invisible until it is played.</summary>
    internal void Create(string path)
    {
        Path = path;
        if (parts.Count == 0)
        {
            Object.GetAllInChildren(particles, includeInactive: true);
            Object.GetAllInChildren(lamps, includeInactive: true);
            var all = new List<Transform>();
            Object.GetAllInChildren(all, includeInactive: true);
            parts.AddRange(all.Select(static part => part.Object));
        }
        FreezeRotation(false, false, false);
        ChangePlaySpeed(1);
        foreach (var part in particles)
            part.Restart();
        Stop();
    }

    internal void OnFree() => Use++;

    internal void OnLateUpdate()
    {
        if (!freezeX && !freezeY && !freezeZ)
            return;
        var now = Transform.WorldAngles;
        Transform.WorldAngles = new Vector3(freezeX ? boundAngles.X : now.X,
            freezeY ? boundAngles.Y : now.Y, freezeZ ? boundAngles.Z : now.Z);
    }

    protected override void OnDestroy() => Use++;
}
