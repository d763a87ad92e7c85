namespace Engine;

/// <summary>Moves its object along a closed path at constant speed, with rounded corners and facing ahead.</summary>
public sealed class Ride : Behaviour
{
    /// <summary>Distance in metres before and behind the current position over which the path is averaged to round corners.</summary>
    const float Rounding = 9;
    const int Samples = 7;

    Vector3[] points = [];
    float[] marks = [];

    public float Speed { get; set; } = 7;

    public Vector3[] Points
    {
        get => points;
        set
        {
            points = value;
            marks = new float[value.Length + 1];
            for (var i = 0; i < value.Length; i++)
                marks[i + 1] = marks[i] + Vector3.Distance(value[i], value[(i + 1) % value.Length]);
        }
    }

    protected override void Update()
    {
        if (points.Length < 2)
            return;
        var way = (float)(Time.Now * Speed % marks[^1]);
        Transform.Position = At(way);
        Transform.LookAt(At(way + 4));
    }

    Vector3 At(float way)
    {
        var sum = Vector3.Zero;
        for (var i = 0; i < Samples; i++)
            sum += OnWay(way + Rounding * (i - Samples / 2) / (Samples / 2));
        return sum / Samples;
    }

    Vector3 OnWay(float way)
    {
        way = (way % marks[^1] + marks[^1]) % marks[^1];
        var at = 0;
        while (marks[at + 1] <= way)
            at++;
        return Vector3.Lerp(points[at], points[(at + 1) % points.Length], (way - marks[at]) / (marks[at + 1] - marks[at]));
    }
}
