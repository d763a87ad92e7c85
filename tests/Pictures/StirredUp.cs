using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// Who lands stirs up dust, and who falls into water a splash; another player beside him, too.
public class StirredUp : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(ObjectPoolUtility.CreateInstance());
        TestGround.WaitFor(EffectManager.CreateInstance());
        var twin = new Twin();
        var side = new SceneObject("side") { Tag = "MainCamera" }.Add<Camera>();
        side.FieldOfView = 34;
        var moments = new List<Picture>();
        Fall(new Vector3(0, 3, 4), 0.68, 0.1, 0.25);
        Fall(new Vector3(0, 3, 36), 0.85, 0.2, 0.5);
        return Sheet.Of(moments, 3);

        void Fall(Vector3 start, params double[] seconds)
        {
            side.Transform.Position = start with { Y = 1.2f } + new Vector3(3, 0, -8);
            side.Transform.LookAt(start with { Y = -0.2f } + new Vector3(0.6f, 0, 0));
            TestGround.Player.SetPosition(start);
            foreach (var moment in seconds)
            {
                TestGround.Hold("", moment, twin.Follow);
                moments.Add(Graphics.Read().Resized(426, 240));
            }
        }
    }
}
