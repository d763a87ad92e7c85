using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class MusicTests
{
    [Fact]
    public void Music_plays_until_it_is_changed_or_stopped()
    {
        Ear.Open(Course.Build, new Vector3(0, 0.02f, -8));

        AudioManager.PlayMusic("Music_Login");
        var title = Loudness(4);
        AudioManager.PlayMusic("Music_Play");
        AmbientSoundManager.IsOn = true;
        Loudness(6);
        var city = Loudness(8);
        AudioManager.PlayMusic("");
        AmbientSoundManager.IsOn = false;
        Loudness(4);

        Assert.InRange(title, 0.02, 0.4);
        Assert.True(city > 0.005 && city < title, $"The city's music must be softer than the title's: {city} after {title}.");
        Assert.Equal(0, Loudness(1), 6);
    }

    /// <summary>Returns the mean loudness over some seconds.</summary>
    static double Loudness(double seconds) =>
        Ear.Loudness(Ear.Hear("", seconds, static () => TestGround.Player.Transform.Position));
}
