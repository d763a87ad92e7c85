using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>Emits particles such as smoke, sparks, leaves or drops. Emitted particles don't follow the object.</summary>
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

    /// <summary>Whether new particles are emitted.</summary>
    public bool IsEmitting { get; set; } = true;

    /// <summary>New particles per second.</summary>
    public float Rate { get; set; } = 20;

    /// <summary>Number of particles emitted at once at the start.</summary>
    public int First { get; set; }

    /// <summary>Seconds until the first particle.</summary>
    public float Delay { get; set; }

    /// <summary>Seconds after the delay for which particles are emitted; 0 for no end.</summary>
    public float Length { get; set; }

    /// <summary>Shortest and longest life of a particle in seconds.</summary>
    public Vector2 Life { get; set; } = new(1, 2);

    /// <summary>Lowest and highest initial speed in metres per second.</summary>
    public Vector2 Speed { get; set; } = new(1, 2);

    /// <summary>Largest angle in degrees between a particle's initial direction and the object's forward axis.</summary>
    public float Spread { get; set; } = 20;

    /// <summary>
    /// Smallest angle in degrees between a particle's initial direction and the object's forward axis. Above 0 the particles form a crown.
    /// </summary>
    public float Opening { get; set; }

    /// <summary>Distance in metres along each axis within which particles begin around the object.</summary>
    public float Radius { get; set; }

    /// <summary>Whether particles begin in a level disc around the object, as flames on the ground do, instead of a box.</summary>
    public bool IsFlat { get; set; }

    /// <summary>Vertical acceleration in metres per second squared; positive is up.</summary>
    public float Lift { get; set; }

    /// <summary>Share of the speed that is lost per second.</summary>
    public float Drag { get; set; }

    /// <summary>Lowest height of particles in metres above the object.</summary>
    public float Floor { get; set; } = float.NegativeInfinity;

    /// <summary>Share of the speed that a particle keeps when it bounces off the floor.</summary>
    public float Bounce { get; set; }

    public ParticleFacing Facing { get; set; }

    /// <summary>Seconds of movement that a particle's length covers. Only used with <see cref="ParticleFacing.Way"/>.</summary>
    public float Stretch { get; set; } = 0.03f;

    /// <summary>Rotation in degrees per second. About half of the particles turn the other way.</summary>
    public float Spin { get; set; }

    public float StartSize { get; set; } = 0.1f;

    public float EndSize { get; set; } = 0.4f;

    /// <summary>Exponent of the growth: above 1 particles grow fast at first and slowly later.</summary>
    public float Haste { get; set; } = 1;

    public Color32 StartColor { get; set; } = new(255, 255, 255);

    /// <summary>Colour in the middle of a particle's life. Null for the mean of the start and end colours.</summary>
    public Color32? MiddleColor { get; set; }

    public Color32 EndColor { get; set; } = new(255, 255, 255, 0);

    public byte Glow { get; set; }

    /// <summary>Metres from the camera within which particles get thinner, so that smoke never hides the way; 0 for never.</summary>
    public float ThinWithin { get; set; }

    /// <summary>Factor for the speed of time: 1 is normal, 0 stops the particles in the air.</summary>
    public float Pace { get; set; } = 1;

    /// <summary>Start value of the random numbers. The same value gives the same particles.</summary>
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

    /// <summary>Returns the current particles: position in the object's space, size and colour.</summary>
    internal IEnumerable<(Vector3 Place, float Size, Color32 Color)> Now()
    {
        for (var i = 0; i < flying.Count; i++)
        {
            var particle = flying[i];
            var age = particle.Age / particle.Life;
            yield return (Transform.ToLocal(particle.Position), SizeAt(particle, age), ColorAt(age));
        }
    }

    /// <summary>Adds the number, position and velocity of each current particle to a list.</summary>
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

    /// <summary>Emits particles for a number of seconds from now.</summary>
    public void EmitFor(float seconds) => (IsEmitting, Length) = (true, MathF.Max(age - Delay, 0) + seconds);

    /// <summary>Pauses the particles until they are drawn again. They continue from their current positions.</summary>
    public void Rest() => lastTime = double.NaN;

    /// <summary>Restarts the effect, as if it had begun a number of seconds ago.</summary>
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

    /// <summary>Moves the particles on to the current time.</summary>
    internal void Advance()
    {
        var passed = double.IsNaN(lastTime) ? 0 : (float)(Time.Now - lastTime);
        lastTime = Time.Now;
        Move(passed * Pace);
    }

    /// <summary>The particles continue from where they were when the component was disabled.</summary>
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
                    // Round particles rest on the floor, which would otherwise cut them off.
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
        // The scale of the object also applies to its particles: they are larger and fly farther.
        var scale = MathF.Cbrt(MathF.Abs(Transform.World.GetDeterminant()));
        flying.Add(new Particle
        {
            Position = Transform.Position + scale * Start(),
            Velocity = direction * Between(Speed.X, Speed.Y) * MathF.Sqrt(scale),
            Life = Between(Life.X, Life.Y),
            Size = Between(0.7f, 1.3f) * scale,
            Turn = Between(0, MathF.Tau),
            Floor = Transform.Position.Y + Floor * scale,
            Id = ++lastId,
        });
    }

    /// <summary>Returns where a new particle begins, in metres from the object.</summary>
    Vector3 Start()
    {
        if (!IsFlat)
            return new Vector3(Between(-Radius, Radius), Between(-Radius, Radius), Between(-Radius, Radius));
        var (sin, cos) = MathF.SinCos(Between(0, MathF.Tau));
        return new Vector3(cos, 0, sin) * (Radius * MathF.Sqrt(random.NextSingle()));
    }

    float SizeAt(in Particle particle, float age) =>
        particle.Size * float.Lerp(StartSize, EndSize, Haste == 1 ? age : 1 - MathF.Pow(1 - age, Haste));

    Color32 ColorAt(float age) => MiddleColor is not { } middle ? Color32.Mix(StartColor, EndColor, age)
        : age < 0.5f ? Color32.Mix(StartColor, middle, age * 2) : Color32.Mix(middle, EndColor, age * 2 - 1);

    /// <summary>Returns the share of a particle's opacity that remains at this distance from the camera.</summary>
    float ShareAt(float metres)
    {
        var share = Math.Clamp(metres / ThinWithin, 0, 1);
        return share * share * share;
    }

    float Between(float from, float to) => from + (to - from) * random.NextSingle();
}
