/*
 * Tests the team invitation by clicking its buttons and by moving frames on by hand. The first
 * test shows the popup directly through Invite and collects the callbacks in answers; the second
 * goes through the InvitePopups queue, which it updates itself after each step.
 */
using Engine.Interface;
using Xunit;

namespace PicturesTests;

public sealed class InvitationByHand : ByHand
{
    readonly List<string> answers = [];

    [Fact]
    public void An_invitation_closes_after_an_answer_or_its_time()
    {
        Invite(25);
        Assert.Equal("(25s)", Group.Find<MLabelPro>("txtpro-countdown")!.value);
        Click(Group.Find("btn-accept")!);
        Step();
        Assert.False(IsAsked);
        Invite(25);
        Click(Group.Find("btn-decline")!);
        Step();
        Assert.False(IsAsked);
        // This time is already over, so the popup must not stay open, and neither callback may add
        // a third answer.
        Invite(0);
        Assert.False(IsAsked);
        Assert.Equal(["yes", "no"], answers);
    }

    [Fact]
    public void An_open_invitation_ends_behind_a_loading_screen_and_comes_back_after_it()
    {
        Define.isPlaying = true;
        InvitePopups.Add(account: 0, "Mia 208", validUntil: 25, InvitePopups.ToTeam, static () => { }, static () => { });
        // The first pass shows the invitation, the second hides it behind the loading screen and
        // the third expects it back. Its time of 25 must therefore outlast all 15 frames.
        foreach (var isLoading in new[] { false, true, false })
        {
            WaitFor(isLoading ? UIManager.Open<LoadingNewPanel>() : UIManager.Close(PanelEnum.LoadingNew));
            for (var frame = 0; frame < 5; frame++)
            {
                Step();
                InvitePopups.Update();
                Assert.Equal(!isLoading, InputManager.CurrentModeNames.Contains(nameof(LittlePopMode)));
            }
        }
        Define.isPlaying = false;
    }

    static Element Group => UIManager.RootView.Find("gp-teamInvitation")!;

    /// <summary>
    /// Reads the resolved style, so a step is needed between a click and this check.
    /// </summary>
    static bool IsAsked => Group.Resolved.Display == Display.Flex;

    void Invite(long until)
    {
        MuiUtil.ShowTeamInvitation(new LittlePopInfo
            { title = "Mia 208", validTimeStamp = until, okCallback = () => answers.Add("yes"), cancelCallback = () => answers.Add("no") });
        Step(2);
    }
}
