/*
 * Takes the place of ClubSupportPanel when a private dance is over. Declining fades out and ends
 * the visit through ReSetPlayer; accepting brings ClubSupportPanel back and replays the dance with
 * the same BallroomManager.
 */
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Activities;

/// <summary>Asks after a private dance whether the player wants another one.</summary>
public sealed class ClubSupport2Panel : UIPanel<ClubSupport2View>
{
    BallroomManager? show;

    public static async Task Open(BallroomManager show)
    {
        await UIManager.Hide(PanelEnum.ClubSupport);
        if (await UIManager.Open<ClubSupport2Panel>() is not { HasView: true } panel)
            return;
        panel.Init(show);
        // The visit may have ended in the meantime.
        if (!ClubVisit.IsOn)
            UIManager.Close(panel).Forget();
    }

    protected override Task OnOpen()
    {
        View.endButton.onClick = () => GoBack();
        View.anotherSongButton.onClick = () => Again().Forget();
        return Task.CompletedTask;
    }

    public override bool GoBack()
    {
        // This panel isn't closed here. ClubSupportPanel closes it in its own OnClose.
        show?.ReSetPlayer().Forget();
        return true;
    }

    void Init(BallroomManager show)
    {
        this.show = show;
        var dancer = show.DancerCfg;
        View.favorabilityTitleLabelPro.value = Phrase.Of("{0}的好感度", dancer.name);
        var favor = (float)StoreManager.Contact.Op.GetFavorability(dancer.id);
        View.favorabilityProgressBar.SetValue(dancer.favorMax > 0 ? favor / dancer.favorMax : 0);
    }

    async Task Again()
    {
        await UIManager.Close(this);
        // The panel is shown before the dance restarts, because its OnShow hides all prompts.
        // RePlay then makes each prompt due again.
        await UIManager.Show(PanelEnum.ClubSupport);
        show?.RePlay();
    }
}
