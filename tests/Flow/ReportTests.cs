/*
 * Runs one start of the game against a server in this process and checks what that server has
 * received before consent, after it, and after a feedback form with a picture is submitted. The
 * order matters: the crash is kept before consent, and the form comes last, once the player is in
 * the city.
 */
using Engine.Assets;
using Engine.Interface;
using Veyra.Play.Feedback;

namespace FlowTests;

public class ReportTests
{
    /// <summary>
    /// Nothing may be sent before the player has agreed. After that, the server gets the last crash and the events of this start.
    /// </summary>
    [Fact]
    public void Events_crashes_and_feedback_reach_the_server_after_consent()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        // Kept only after the game's constructor, which has pointed DataFolder to the folder of
        // this game. The last wait of this test looks there until the crash is gone.
        CrashReport.Keep(new InvalidOperationException("It was made to crash."), "The last start");
        // The consent button is the first on the way in, so upTo leaves out all of them and
        // nothing is pressed.
        game.GoOnUntil(static () => PlayedGame.IsSeen("btn-agree"), upTo: "btn-agree");
        game.Run(seconds: 1);
        Assert.Empty(server.Reports());
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        var sent = LogUploader.Flush();
        game.RestUntil(() => sent.IsCompleted);

        var events = server.Reports()["events.jsonl"].Split('\n');
        foreach (var name in new[] { "PrivacyPolicyAccepted", "LoginSuccess", "CreateRoleSuccess", "LoadingProgress" })
            Assert.Contains(events, line => line.Contains($"\"content\":\"{name}\""));
        // The text ends with a line break, so the last piece is empty and the one before it is the
        // last event.
        Assert.Contains("\"userId\":\"1\"", events[^2]);
        game.RestUntil(() => server.Reports().ContainsKey("crash.txt"));
        Assert.StartsWith("The last start: System.InvalidOperationException: It was made to crash.", server.Reports()["crash.txt"]);
        game.RestUntil(static () => Directory.GetFiles(Path.Combine(DataFolder.Path, "Crashes")).Length == 0);
        WriteWithPicture(game, server);
    }

    static void WriteWithPicture(PlayedGame game, NearServer server)
    {
        var picture = Path.Combine(DataFolder.Path, "lamp.png");
        new Engine.Drawing.Picture(2, 1, [255, 0, 0, 255, 0, 0, 255, 255]).Save(picture);
        // Takes the place of choosing a file by hand.
        FeedbackUploadWidget.Pick = () => Task.FromResult<string?>(picture);
        FeedbackPanel? form = null;
        Open();
        // A match that begins or ends closes the form, which keeps its texts.
        form!.View.phoneNumberTextField.Value = "12ab34";
        form.View.descriptionTextField.Value = "The lamp is dark.";
        game.Run(seconds: 0.2);
        Veyra.Play.Tips.MuiPanelOpenTool.CloseScreens();
        game.RestUntil(IsClosed);
        Open();
        Press("btn-upload");
        game.RestUntil(() => server.Feedback().ContainsKey("1.png"));
        // The server may have the picture before the form knows it, so submitting waits for the
        // form to show its remove button.
        game.RestUntil(() => Find("btn-remove").Style.Display == Display.Flex);
        Press("btn-submit");
        var report = "";
        // The file exists before its text is written.
        game.RestUntil(() => server.Feedback().TryGetValue("1.json", out report!) && report.EndsWith('}'));
        // Of the number typed as 12ab34, only the digits are left.
        foreach (var part in new[] { "The lamp is dark.", "\"1234\"", ".1.png" })
            Assert.Contains(part, report);
        game.RestUntil(IsClosed);
        Open();
        // Unlike closing the form, submitting it empties its texts.
        Assert.Equal(("", ""), (form!.View.descriptionTextField.Value, form.View.phoneNumberTextField.Value));

        void Open()
        {
            UIManager.Open<FeedbackPanel>().Forget();
            game.RestUntil(() => UIManager.TryGetPanel(PanelEnum.Feedback, out form) && form?.View.imageUploadGroup.Children.Count == 6);
        }

        static bool IsClosed() => !UIManager.TryGetPanel<FeedbackPanel>(PanelEnum.Feedback, out _);

        MButton Find(string name) => form!.RootElement!.Walk().OfType<MButton>().First(button => button.Name == name);

        void Press(string name) => Find(name).onClick!();
    }
}
