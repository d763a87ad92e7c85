using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// Small things that fly off and fade: smoke, sparks, leaves, drops. Once out, they no longer follow the object.
public sealed class Particles : QuadSource
{
    struct Particle
    {
        internal Vector3 Position, Velocity;
        internal float Age, Life, Size, Turn;
    }

    readonly List<Particle> flying = [];
    Random random = new(1);
    double lastTime = double.NaN;
    float due;

    /// New ones in a second.
    public float Rate { get; set; } = 20;

    /// Seconds, from and to.
    public Vector2 Life { get; set; } = new(1, 2);

    /// Metres a second along the object's forward axis, from and to.
    public Vector2 Speed { get; set; } = new(1, 2);

    /// Largest angle between their way and the object's forward axis, in degrees.
    public float Spread { get; set; } = 20;

    /// They begin within this many metres of the object.
    public float Radius { get; set; }

    /// Metres a second, each second; up is positive.
    public float Lift { get; set; }

    /// Share of the speed that is lost in a second.
    public float Drag { get; set; }

    public float StartSize { get; set; } = 0.1f;

    public float EndSize { get; set; } = 0.4f;

    public Color32 StartColor { get; set; } = new(255, 255, 255);

    public Color32 EndColor { get; set; } = new(255, 255, 255, 0);

    public byte Glow { get; set; }

    /// The same number gives the same flight.
    public int Seed
    {
        set => random = new Random(value);
    }

    public int Count => flying.Count;

    public override Bounds WorldBounds
    {
        get
        {
            var bounds = Bounds.Empty;
            foreach (ref readonly var particle in CollectionsMarshal.AsSpan(flying))
                bounds = bounds.With(particle.Position);
            return bounds.IsEmpty ? bounds : Bounds.Around(bounds.Center, bounds.Size + new Vector3(MathF.Max(StartSize, EndSize)));
        }
    }

    /// Those that fly now: their place seen from the object, size and colour.
    internal IEnumerable<(Vector3 Place, float Size, Color32 Color)> Now()
    {
        for (var i = 0; i < flying.Count; i++)
        {
            var particle = flying[i];
            var age = particle.Age / particle.Life;
            yield return (Transform.ToLocal(particle.Position), particle.Size * float.Lerp(StartSize, EndSize, age), Color32.Mix(StartColor, EndColor, age));
        }
    }

    public void Burst(int count)
    {
        for (var i = 0; i < count; i++)
            Emit();
    }

    /// The time until they are seen again doesn't count.
    public void Rest() => lastTime = double.NaN;

    public void Restart()
    {
        flying.Clear();
        due = 0;
        Rest();
    }

    /// Moves all on to now.
    internal void Advance()
    {
        var passed = double.IsNaN(lastTime) ? 0 : (float)(Time.Now - lastTime);
        lastTime = Time.Now;
        var all = CollectionsMarshal.AsSpan(flying);
        var kept = 0;
        foreach (ref var particle in all)
        {
            particle.Age += passed;
            if (particle.Age >= particle.Life)
                continue;
            particle.Velocity *= MathF.Max(1 - Drag * passed, 0);
            particle.Velocity.Y += Lift * passed;
            particle.Position += particle.Velocity * passed;
            all[kept++] = particle;
        }
        CollectionsMarshal.SetCount(flying, kept);
        for (due += Rate * Graphics.Quality.Particles * passed; due >= 1; due--)
            Emit();
    }

    protected internal override void Write(QuadWriter quads)
    {
        foreach (ref readonly var particle in CollectionsMarshal.AsSpan(flying))
        {
            var age = particle.Age / particle.Life;
            quads.AddFacing(particle.Position, particle.Size * float.Lerp(StartSize, EndSize, age), Color32.Mix(StartColor, EndColor, age), Glow, particle.Turn);
        }
    }

    void Emit()
    {
        var (sin, cos) = MathF.SinCos(Between(0, MathF.Tau));
        var (away, along) = MathF.SinCos(Between(0, Spread) * Angles.ToRadians);
        var direction = Transform.DirectionToWorld(new Vector3(cos * away, sin * away, along));
        flying.Add(new Particle
        {
            Position = Transform.Position + new Vector3(Between(-Radius, Radius), Between(-Radius, Radius), Between(-Radius, Radius)),
            Velocity = direction * Between(Speed.X, Speed.Y),
            Life = Between(Life.X, Life.Y),
            Size = Between(0.7f, 1.3f),
            Turn = Between(0, MathF.Tau),
        });
    }

    float Between(float from, float to) => from + (to - from) * random.NextSingle();
}
