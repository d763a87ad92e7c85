using System.Numerics;
using BenchmarkDotNet.Attributes;

/// 50,000 transforms in trees of four levels. Each moves, and where it is then is read. The limit is 3 ms.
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

        // 1 + 3 + 9 + 27 = 40 in each tree.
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
        time += 0.01f;
        var sum = Vector3.Zero;
        foreach (var transform in transforms)
            transform.LocalPosition = new Vector3(time, 1, 0);
        foreach (var transform in transforms)
            sum += transform.World.Translation;
        return sum;
    }
}
