using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Effects;

/// At the root of an effect's template: plays all that it consists of.
public sealed class EffectControl : Component
{
    /// Milliseconds that an effect without particles is seen.
    const int UsualTime = 3000;

    readonly List<Particles> particles = [];
    readonly List<Lamp> lamps = [];
    readonly List<SceneObject> parts = [];

    /// Milliseconds that it takes; 0 for as long as its particles live.
    public int endingTime;

    public EEffectDirection direction;

    bool freezeX, freezeY, freezeZ;
    Vector3 boundAngles;

    /// Grows when it is freed.
    internal int Use { get; private set; }

    /// The address of its template.
    internal string Path { get; private set; } = "";

    /// Its whole length in milliseconds.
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

    /// From the beginning, or as if so many physics steps had passed.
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

    /// What flies already ends its flight.
    public void Stop()
    {
        foreach (var part in particles)
            part.IsEmitting = false;
        foreach (var lamp in lamps)
            lamp.IsEnabled = false;
    }

    /// 1 is its own speed; at 0 it stands still.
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

    /// It keeps these angles whatever carries it.
    public void FreezeRotation(bool x, bool y, bool z)
    {
        freezeX = x;
        freezeY = y;
        freezeZ = z;
        boundAngles = Transform.WorldAngles;
    }

    /// Puts it somewhere by the thing it belongs to, and turns it along a direction. With a time in milliseconds it ends then.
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

    /// For its next use. Nothing is seen before it is played.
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
