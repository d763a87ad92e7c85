using Engine.Assets;
using Engine.Interface;
using Veyra.Play.Start.Update;

namespace PicturesTests;

/// <summary>The last of the three views that are shown while the game starts. The whole series is saved beside the picture.</summary>
public class FirstMinute : PictureTest
{
    const float Interval = 4.5f;

    protected override void Build()
    {
        AssetStore.Open("game", new ContentFolder(BuildContent()));
        Tags.AddFrom(typeof(MButton).Assembly);
        VersionManager.appVersion = "1.0.0";
        _ = new Veyra.Play.Start.Update.SplashScreenPanel();
    }

    protected override Picture Take()
    {
        for (var i = 0; i < 5; i++)
        {
            Stage.Pass(Interval);
            Graphics.Read().Resized(640, 360).Save(Path.Combine(FindRoot(), $"artifacts/pictures/FirstMinute/{i:00}.png"));
        }
        return Graphics.Read();
    }
}
