/*
 * Shows a row of the list that InteractionHintLiftPanel builds. Init takes both the floor's
 * position in the list, counted from 1 and used in the texts, and its configuration id, which is
 * used for lookups and passed to the click handler.
 */
using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>A floor in the lift's list. Some floors need a key.</summary>
public sealed class InteractionHintLiftWidget : UIWidget<InteractionHintLiftWidgetView>
{
    public void Init(int floor, int floorId, int own, Action<int> onClick)
    {
        var isExit = ConfigLoader.TreasureFloorMap.GetValueOrDefault(floorId) is { isExitFloor: true };
        // The exit floor and the first floor need no key; others are open once the run's data
        // names a role that unlocked them.
        var isOpen = isExit || floor == 1
            || TouchGoldManager.CurData.FloorList.Exists(one => one.FloorId == floorId && one.UnlockRole != 0);
        View.quitImage.IsShown = isExit;
        View.curImage.IsShown = floorId == own;
        View.lockImage.IsShown = !isOpen;
        View.hintButton.SetClass("cur", floorId == own);
        View.hintButton.SetClass("disable", !isOpen);
        View.hintTextLabelPro.value = isExit ? "#前往顶楼（撤离）" : floorId == own ? Phrase.Of("{0}楼（当前楼层）", floor)
            : isOpen ? Phrase.Of("前往{0}楼", floor) : Phrase.Of("{0}楼（需要电梯钥匙）", floor);
        // Locked floors and the current one get no handler, so a click on them requests no ride.
        if (isOpen && floorId != own)
            View.hintButton.onClick = () => onClick(floorId);
    }
}
