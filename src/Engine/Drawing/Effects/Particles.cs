using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// Small things that fly off and fade: smoke, sparks, leaves, drops. Once out, they no longer follow the object.
public sealed class Particles : QuadSource
{
    struct Particle
    {
        internal Vector3 Position, Velocity;
        internal float Age, Life, Size, Turn, Floor;
        internal int Id;
    }

    readonly List<Particle> flying = [];
    Random random = new(1);
    double lastTime = double.NaN;
    float age, due;
    int lastId;
    bool hasBurst;

    /// Whether new ones come.
    public bool IsEmitting { get; set; } = true;

    /// New ones in a second.
    public float Rate { get; set; } = 20;

    /// So many come at once when it begins.
    public int First { get; set; }

    /// Seconds until it begins, and for how long new ones come then; 0 for ever.
    public float Delay { get; set; }

    public float Length { get; set; }

    /// Seconds, from and to.
    public Vector2 Life { get; set; } = new(1, 2);

    /// Metres a second along the object's forward axis, from and to.
    public Vector2 Speed { get; set; } = new(1, 2);

    /// Largest angle between their way and the object's forward axis, in degrees.
    public float Spread { get; set; } = 20;

    /// The smallest one: they fly off like a crown.
    public float Opening { get; set; }

    /// They begin within this many metres of the object.
    public float Radius { get; set; }

    /// Metres a second, each second; up is positive.
    public float Lift { get; set; }

    /// Share of the speed that is lost in a second.
    public float Drag { get; set; }

    /// None gets lower than so many metres above the object's place; less than 0 is below it.
    public float Floor { get; set; } = float.NegativeInfinity;

    /// Share of the speed with which they leave the floor again.
    public float Bounce { get; set; }

    public ParticleFacing Facing { get; set; }

    /// Of those that face their way: for how many seconds' way they are long.
    public float Stretch { get; set; } = 0.03f;

    /// Degrees a second, to one side or the other.
    public float Spin { get; set; }

    public float StartSize { get; set; } = 0.1f;

    public float EndSize { get; set; } = 0.4f;

    /// Above 1 they grow fast at first and slowly later.
    public float Haste { get; set; } = 1;

    public Color32 StartColor { get; set; } = new(255, 255, 255);

    /// In the middle of their lives, if it isn't the mean of the other two.
    public Color32? MiddleColor { get; set; }

    public Color32 EndColor { get; set; } = new(255, 255, 255, 0);

    public byte Glow { get; set; }

    /// <summary>Metres from the camera within which they get thinner, so that smoke never hides the way; 0 for never.</summary>
    public float ThinWithin { get; set; }

    /// 1 is their own; at 0 they stand still in the air.
    public float Pace { get; set; } = 1;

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
            yield return (Transform.ToLocal(particle.Position), SizeAt(particle, age), ColorAt(age));
        }
    }

    /// For those who carry something with them.
    internal void Tell(List<(int Id, Vector3 Place, Vector3 Way)> to)
    {
        foreach (ref readonly var particle in CollectionsMarshal.AsSpan(flying))
            to.Add((particle.Id, particle.Position, particle.Velocity));
    }

    public void Burst(int count)
    {
        for (var i = 0; i < count; i++)
            Emit();
    }

    /// The time until they are seen again doesn't count.
    public void Rest() => lastTime = double.NaN;

    /// From the beginning, or as if it had begun so many seconds ago.
    public void Restart(float ago = 0)
    {
        const float step = 1 / 30f;
        flying.Clear();
        due = 0;
        age = 0;
        hasBurst = false;
        Rest();
        for (; ago > 0; ago -= step)
            Move(MathF.Min(ago, step));
    }

    /// Moves all on to now.
    internal void Advance()
    {
        var passed = double.IsNaN(lastTime) ? 0 : (float)(Time.Now - lastTime);
        lastTime = Time.Now;
        Move(passed * Pace);
    }

    /// They don't make up for the time in which they were off.
    protected override void OnEnable()
    {
        Rest();
        base.OnEnable();
    }

    protected internal override void Write(QuadWriter quads)
    {
        foreach (ref readonly var particle in CollectionsMarshal.AsSpan(flying))
        {
            var age = particle.Age / particle.Life;
            var size = SizeAt(particle, age);
            var color = ColorAt(age);
            if (ThinWithin > 0)
                color = color with { A = (byte)(color.A * ShareAt(Vector3.Distance(particle.Position, quads.Eye))) };
            var turn = particle.Turn + Spin * Angles.ToRadians * particle.Age * (particle.Turn > MathF.PI ? 1 : -1);
            switch (Facing)
            {
                case ParticleFacing.Camera:
                    // Round ones rest on the floor, which would cut them off.
                    var lowest = particle.Floor + size * 0.46f;
                    quads.AddFacing(particle.Position with { Y = MathF.Max(particle.Position.Y, lowest) }, size, color, Glow, turn);
                    break;
                case ParticleFacing.Way:
                    quads.AddStreak(particle.Position, particle.Velocity * Stretch, size, color, Glow);
                    break;
                case ParticleFacing.Ground:
                    quads.AddFlat(particle.Position, Vector3.UnitX * (size / 2), Vector3.UnitZ * (size / 2), color, Glow);
                    break;
                default:
                    quads.AddSplinter(particle.Position, size, color, Glow, turn);
                    break;
            }
        }
    }

    void Move(float passed)
    {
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
            if (particle.Position.Y < particle.Floor)
            {
                particle.Position.Y = particle.Floor;
                particle.Velocity *= Bounce;
                particle.Velocity.Y = MathF.Abs(particle.Velocity.Y);
            }
            all[kept++] = particle;
        }
        CollectionsMarshal.SetCount(flying, kept);
        if (IsEmitting)
            EmitNew(passed);
    }

    void EmitNew(float passed)
    {
        age += passed;
        if (age < Delay)
            return;
        if (!hasBurst)
            Burst((int)MathF.Ceiling(First * Graphics.Quality.Particles));
        hasBurst = true;
        if (Length > 0 && age > Delay + Length)
            return;
        for (due += Rate * Graphics.Quality.Particles * passed; due >= 1; due--)
            Emit();
    }

    void Emit()
    {
        var (sin, cos) = MathF.SinCos(Between(0, MathF.Tau));
        var (away, along) = MathF.SinCos(Between(Opening, Spread) * Angles.ToRadians);
        var direction = Transform.DirectionToWorld(new Vector3(cos * away, sin * away, along));
        // They fly as much farther as the object is larger.
        var scale = MathF.Cbrt(MathF.Abs(Transform.World.GetDeterminant()));
        flying.Add(new Particle
        {
            Position = Transform.Position
                + scale * new Vector3(Between(-Radius, Radius), Between(-Radius, Radius), Between(-Radius, Radius)),
            Velocity = direction * Between(Speed.X, Speed.Y) * MathF.Sqrt(scale),
            Life = Between(Life.X, Life.Y),
            Size = Between(0.7f, 1.3f) * scale,
            Turn = Between(0, MathF.Tau),
            Floor = Transform.Position.Y + Floor * scale,
            Id = ++lastId,
        });
    }

    float SizeAt(in Particle particle, float age) =>
        particle.Size * float.Lerp(StartSize, EndSize, Haste == 1 ? age : 1 - MathF.Pow(1 - age, Haste));

    Color32 ColorAt(float age) => MiddleColor is not { } middle ? Color32.Mix(StartColor, EndColor, age)
        : age < 0.5f ? Color32.Mix(StartColor, middle, age * 2) : Color32.Mix(middle, EndColor, age * 2 - 1);

    /// <summary>How much of a particle is left at this distance from the camera.</summary>
    float ShareAt(float metres)
    {
        var share = Math.Clamp(metres / ThinWithin, 0, 1);
        return share * share * share;
    }

    float Between(float from, float to) => from + (to - from) * random.NextSingle();
}
