/*
 * Listens to what the game plays and compares mean loudness, first for music that AudioManager
 * starts, then for the phone's player. Both parts share one running game and the static players,
 * so the phone's part relies on the silence that the first part ends with.
 */
using PicturesTests.Walking;
using Veyra.Protocol;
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
        // The result is dropped: these seconds let the change of tracks pass, so that the next
        // call measures only the new sound. The checks for silence are prepared in the same way.
        Loudness(6);
        var city = Loudness(8);
        AudioManager.PlayMusic("");
        AmbientSoundManager.IsOn = false;
        Loudness(4);

        Assert.InRange(title, 0.02, 0.4);
        Assert.True(city > 0.005 && city < title, $"The city's music must be softer than the title's: {city} after {title}.");
        Assert.Equal(0, Loudness(1), 6);
        PlayOnThePhone();
    }

    /// <summary>
    /// The end of a track that was stopped doesn't start the next one, whatever plays by then. The music ends in matches, where players
    /// have no phone.
    /// </summary>
    static void PlayOnThePhone()
    {
        TestGround.WaitFor(Task.WhenAll(SceneManager.CreateInstance(), MuiPhoneMusicTool.CreateInstance()));
        var (first, second) = (MuiPhoneMusicTool.Pieces[0], MuiPhoneMusicTool.Pieces[1]);
        // Each round must end with the first piece playing: after one tap, after a second tap on
        // it, and after a change to the other piece and back with no time between.
        foreach (var taps in new[] { [first], [first], new[] { second, first } })
        {
            foreach (var piece in taps)
                MuiPhoneMusicTool.Select(piece);
            Assert.True(Loudness(2) > 0.005);
            Assert.Equal((first, true), (MuiPhoneMusicTool.Selected, MuiPhoneMusicTool.IsPlaying));
        }
        SceneManager.SwitchUniverseType(SceneTypeEnumProto.Dungeon);
        EventManager.SendEvent(PlaceEvents.SceneTypeUpdate, SceneTypeEnumProto.Dungeon);
        Loudness(1);
        Assert.Equal(0, Loudness(1), 6);
    }

    /// <summary>Returns the mean loudness over some seconds.</summary>
    static double Loudness(double seconds) =>
        Ear.Loudness(Ear.Hear("", seconds, static () => TestGround.Player.Transform.Position));
}
