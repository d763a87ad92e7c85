namespace Engine.Animation;

/// <summary>Adds up weighted clips into one pose for all bones of a body.</summary>
sealed class Pose(int count)
{
    [ThreadStatic]
    static Quaternion[]? sample;

    readonly float[] weights = new float[count];
    float placeWeight;

    internal Quaternion[] Rotations { get; } = new Quaternion[count];

    /// <summary>Sum of the weights for each bone; 0 for bones that no clip has moved.</summary>
    internal ReadOnlySpan<float> Weights => weights;

    internal Vector3 Place { get; private set; }

    internal int PlaceBone { get; private set; } = -1;

    /// <summary>Samples a clip into a buffer that is valid until the next call on the same thread.</summary>
    internal static Quaternion[] Sample(Clip clip, float share, out Vector3 place)
    {
        if (sample == null || sample.Length < clip.Bones.Length)
            sample = new Quaternion[Math.Max(clip.Bones.Length, 64)];
        clip.Sample(share, sample, out place);
        return sample;
    }

    internal void Clear()
    {
        Array.Clear(Rotations);
        Array.Clear(weights);
        Place = default;
        placeWeight = 0;
        PlaceBone = -1;
    }

    /// <summary>Adds a moment of a clip. A clip with the weight 0, such as one that has only just started, changes nothing.</summary>
    internal void Add(int[] map, Clip clip, float time, float weight)
    {
        if (weight <= 0)
            return;
        var turns = Sample(clip, time, out var place);
        for (var i = 0; i < map.Length; i++)
        {
            var bone = map[i];
            if (bone < 0)
                continue;
            var turn = turns[i];
            if (Quaternion.Dot(Rotations[bone], turn) < 0)
                turn = -turn;
            Rotations[bone] += turn * weight;
            weights[bone] += weight;
        }
        if (map[0] < 0)
            return;
        PlaceBone = map[0];
        placeWeight += weight;
        Place += (place - Place) * (weight / placeWeight);
    }
}
