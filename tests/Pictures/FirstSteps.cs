/*
 * Plays seven timelines one after another, each for the male and then the female body, and takes
 * five pictures of each run. Build gets the content and removes the base's camera, and Take opens
 * the stage and lets time pass through MadeRole.Run. Each film is skipped after its last picture
 * and must have ended by then.
 */
using PicturesTests.Walking;
using Veyra.Play.Start;
using Gender = Veyra.Config.ConfigEnum.Gender;

namespace PicturesTests;

/// <summary>The films of a new player's first minute, five moments of each, for both bodies.</summary>
public class FirstSteps : PictureTest
{
    const int Moments = 5;

    string content = "";

    protected override void Build()
    {
        content = BuildContent();
        Camera.Object.Destroy();
    }

    protected override Picture Take()
    {
        var stage = MadeRole.Open(content, Gender.Male);
        var set = stage.Scheduler;
        var pictures = new List<Picture>();
        foreach (var film in new[] { set.landingTimeline, set.arriveAirportTimeline, set.beforeTakePhotoTimeline, set.takePhotoTimeline,
            set.afterTakePhotoTimeline, set.securityCheckTimeline, set.afterSecurityCheckTimeline })
            foreach (var gender in new[] { Gender.Male, Gender.Female })
            {
                stage.SetGender(gender, null);
                MadeRole.Run(0.3f);
                var length = film!.Get<Engine.Animation.TimelinePlayer>()!.Asset!.Length;
                var playing = stage.Play(film, film.Name);
                for (var i = 0; i < Moments; i++)
                {
                    // Stops at 1/6 to 5/6 of the length, so the film is still running when it is
                    // skipped.
                    MadeRole.Run(length / (Moments + 1));
                    pictures.Add(Graphics.Read().Resized(256, 144));
                }
                stage.Skip();
                MadeRole.Run(0.3f);
                Assert.True(playing.IsCompleted, film.Name);
            }
        // Ten pictures belong to each film, the five male ones first.
        return Sheet.Of(pictures, 2 * Moments);
    }
}
