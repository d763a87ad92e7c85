using PicturesTests.Walking;
using Veyra.Stage.Weather;
using Xunit;

namespace PicturesTests;

public class Diving
{
    /// <summary>A player who falls in comes up again. Meanwhile the camera waits above the water, over the edge behind him.</summary>
    [Fact]
    public void The_camera_goes_under_water_only_with_a_diver()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Course.Build();
        TestGround.Enter(content, new Vector3(-8, 0.02f, 29));
        TestGround.Hold("W", 1.2, StaysAbove);
        TestGround.Hold("", 2, StaysAbove);
        Assert.IsType<SwimmingState>(TestGround.Player.FsmComp.CurrentState);
        Assert.InRange(TestGround.Player.Transform.Position.Z - CameraManager.CameraKit.CameraTrans.Position.Z, 2, 4);
        TestGround.WaitFor(WeatherProxy.CreateInstance());
        TestGround.Hold("C", 1, IsOnOneSide);
        Assert.True(CameraManager.IsUnderWater);
        TestGround.Hold("", 2, IsOnOneSide);
        Assert.False(CameraManager.IsUnderWater);

        static void StaysAbove() => Assert.False(CameraManager.IsUnderWater);

        // A picture that cuts through the surface, or shows it from below in the light from above, has no sea.
        static void IsOnOneSide()
        {
            var height = Engine.Drawing.Camera.Main!.Transform.Position.Y - TestGround.Player.WaterDetectionComp.WaterSurfaceHeight;
            Assert.False(MathF.Abs(height) < 0.1f);
            Assert.Equal(height < 0, Graphics.Daylight.HazeDensity > 0.1f);
        }
    }
}
