/*
 * Fills one entry of the dancer list and works out whether the dancer can be invited. Init returns
 * this mood to the panel, which sorts and checks by it.
 */
using Veyra.Config;

namespace Veyra.Play.Activities;

/// <summary>A dancer in the list, with her favour towards the player.</summary>
public sealed class ClubChooseDancerWidget : UIWidget<ClubChooseDancerWidgetView>
{
    public DancerMood Init(Dancer dancer, Action<int> onClick)
    {
        var favor = StoreManager.Contact.Op.GetFavorability(dancer.id);
        // A day off takes precedence over low favour. With a threshold of 50, a favour of 49 gives
        // LikesHimTooLittle and 50 gives Ready.
        var state = !ClubRules.Works(dancer, (DayOfWeek)DayTimeManager.GetDayOfWeekFromSeconds()) ? DancerMood.OffToday
            : favor < dancer.favorThreshold ? DancerMood.LikesHimTooLittle : DancerMood.Ready;
        View.nameLabel.text = state switch
        {
            DancerMood.OffToday => Phrase.Of("{0}（今天休息）", dancer.name),
            DancerMood.LikesHimTooLittle => Phrase.Of("{0}（好感度不足）", dancer.name),
            _ => dancer.name,
        };
        // A maximum of 0 would make the division invalid, so the bar stays empty.
        View.heartProgressBar.SetValue(dancer.favorMax > 0 ? (float)favor / dancer.favorMax : 0);
        View.disableImage.IsShown = state == DancerMood.OffToday;
        View.dancerButton.SetClass("red", state == DancerMood.LikesHimTooLittle);
        View.dancerButton.SetClass("max", favor >= dancer.favorMax);
        View.dancerButton.onClick = () => onClick(dancer.id);
        return state;
    }

    public void SetSelected(bool isSelected)
    {
        View.selectedImage.IsShown = isSelected;
        View.dancerButton.SetClass("selected", isSelected);
    }
}
