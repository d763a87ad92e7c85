using System.Numerics;
using Engine;
using Veyra.Framework.Extension;

namespace GameTests;

public class ExtensionTests
{
    [Fact]
    public void Vectors_are_set_and_mixed_axis_by_axis()
    {
        var v = new Vector3(1, 2, 3);
        v.Set(5, 6);
        Assert.Equal(new Vector3(5, 6, 3), v);
        Assert.Throws<ArgumentException>(() => v.Set(1, 2, 3, 4));
        Assert.Equal(new Vector3(10, 0, 5), Vector3X.Lerp(Vector3.Zero, new Vector3(10), [2, -1, 0.5f]));
        Assert.Equal(new Vector3(360, 0, 45), Vector3X.LerpAngle(new Vector3(350, 10, 0), new Vector3(10, 350, 90), 0.5f));
    }

    [Fact]
    public void Objects_know_their_path_and_pass_on_their_layer()
    {
        var top = new SceneObject("A");
        var below = new SceneObject("C", new SceneObject("B", top.Transform).Transform);
        Assert.Equal("A/B/C", below.GetPath());
        top.SetLayerRecursive(5);
        Assert.Equal(5, below.Layer);
        below.Transform.SetPosition(new Vector3(1, 2, 3), includeZ: false);
        Assert.Equal(new Vector3(1, 2, 0), below.Transform.Position);
    }
}
