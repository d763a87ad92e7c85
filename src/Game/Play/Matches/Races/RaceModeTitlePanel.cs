/*
 * Puts the text and both pictures of a title into the view, plays the animation and closes the
 * panel itself; SetTitleCfg starts all this without waiting for it.
 */
using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>Shows the title of a cut scene at its start.</summary>
public sealed class RaceModeTitlePanel : UIPanel<RaceModeTitleView>
{
    const string Title = "ShowRaceModeTitle";

    public void SetTitleCfg(CutsceneTitle title)
    {
        View.modeDetailLabel.text = title.text;
        MuiUtil.ShowPicture(View.RaceModeTitle1Image, title.image1).Forget();
        MuiUtil.ShowPicture(View.RaceModeTitle2Image, title.image2).Forget();
        Play().Forget();
    }

    async Task Play()
    {
        await FullPlay(Title);
        // Something else may have closed the panel during the animation.
        if (HasView)
            await UIManager.Close(this);
    }
}
