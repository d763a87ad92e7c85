using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>
/// The wanted stars in the middle of the screen, for a HUD without the player's cash, beside which they usually are. They disappear when
/// the player has been out of the police's sight for long enough.
/// </summary>
public sealed class MainHudWantedPanel : UIPanel<MainHudWantedView>
{
    /// <summary>Seconds out of sight after which the stars of wanted level 1 disappear.</summary>
    const float EscapeTimeInit = 30;

    /// <summary>Seconds by which each further level extends this time.</summary>
    const float EscapeTimeGrow = 5;

    (Element Dark, Element Bright)[] stars = [];

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        stars = [(View.darkStar5Vector, View.brightStar5Vector), (View.darkStar4Vector, View.brightStar4Vector),
            (View.darkStar3Vector, View.brightStar3Vector), (View.darkStar2Vector, View.brightStar2Vector),
            (View.darkStar1Vector, View.brightStar1Vector)];
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        var level = WantedLevelWidget.WantedStatusLevel;
        var outOfSight = WantedLevelWidget.OutOfSight;
        View.wantedGroup.IsShown = level > 0 && outOfSight < EscapeTimeInit + (level - 1) * EscapeTimeGrow;
        View.brightStarsGroup.IsShown = WantedLevelWidget.IsLit(outOfSight);
        for (var i = 0; i < stars.Length; i++)
            stars[i].Dark.Style.Visibility = stars[i].Bright.Style.Visibility = i < level ? Visibility.Visible : Visibility.Hidden;
    }
}
