using Engine.Interface;
using Xunit;

namespace PicturesTests;

public sealed class InvitationByHand : ByHand
{
    readonly List<string> answers = [];

    [Fact]
    public void An_invitation_closes_after_an_answer_or_its_time_and_behind_a_loading_screen()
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
        Invite(0);
        Assert.False(IsAsked);
        Invite(25);
        WaitFor(UIManager.Open<LoadingNewPanel>());
        Step();
        Assert.False(IsAsked);
        Assert.Equal(["yes", "no"], answers);
    }

    static Element Group => UIManager.RootView.Find("gp-teamInvitation")!;

    static bool IsAsked => Group.Resolved.Display == Display.Flex;

    void Invite(long until)
    {
        MuiUtil.ShowTeamInvitation(new LittlePopInfo
            { title = "Mia 208", validTimeStamp = until, okCallback = () => answers.Add("yes"), cancelCallback = () => answers.Add("no") });
        Step(2);
    }
}
