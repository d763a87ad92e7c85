/*
 * Times writing local positions and reading world positions in 1250 trees, which Plant grows once
 * and Move changes as a whole.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;

/// <summary>Times moving 50,000 transforms in trees of four levels and reading their positions. The limit is 3 ms.</summary>
[ShortRunJob]
public class TransformBenchmarks
{
    readonly GameLoop loop = new(new ManualClock());
    readonly List<Transform> transforms = [];
    float time;

    [GlobalSetup]
    public void Plant()
    {
        for (var tree = 0; tree < 1250; tree++)
            Grow(null, 4);

        // Each tree has 1 + 3 + 9 + 27 = 40 transforms.
        void Grow(Transform? parent, int levels)
        {
            var transform = new SceneObject("branch", parent).Transform;
            transforms.Add(transform);
            for (var i = 0; i < 3 && levels > 1; i++)
                Grow(transform, levels - 1);
        }
    }

    [Benchmark]
    public Vector3 Move()
    {
        // The new value makes each call a real change.
        time += 0.01f;
        var sum = Vector3.Zero;
        // All writes come before the reads, so each read finds its transform and its ancestors
        // already moved.
        foreach (var transform in transforms)
            transform.LocalPosition = new Vector3(time, 1, 0);
        foreach (var transform in transforms)
            sum += transform.World.Translation;
        // Returning the sum keeps the reads from being optimized away.
        return sum;
    }
}
