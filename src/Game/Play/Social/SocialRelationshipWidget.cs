/*
 * Fills three groups of rows from the store and reports how many followed players are online. The
 * store counts a followed player in the same scene as online and leaves followed players and the
 * player himself out of the strangers, so nobody appears in two lists. OnCreate makes the row
 * holders, so it has to run before RefreshList or OnClear.
 */
using Engine.Interface;

namespace Veyra.Play.Social;

/// <summary>
/// Three lists that can be folded: followed players who are online, other players in the scene, and followed players who are offline.
/// </summary>
public sealed class SocialRelationshipWidget : UIWidget<SocialRelationshipWidgetView>
{
    WidgetRows<PlayerProfileOptionWidget> friends = null!, others = null!, offline = null!;

    /// <summary>Fills the lists. Returns the number of followed players who are online.</summary>
    public int RefreshList()
    {
        var data = StoreManager.Social.Data;
        var there = friends.Fill(data.OnlineFollows, static (row, followed) => row.SetFollowUserData(followed, isOnline: true));
        var around = others.Fill(data.Strangers, static (row, stranger) => row.SetStrangerUserData(stranger));
        View.othersLabel.IsShown = around > 0;
        var gone = offline.Fill(data.OfflineFollows, static (row, followed) => row.SetFollowUserData(followed, isOnline: false));
        View.onlineCountLabelPro.value = $"{there}";
        View.offlineCountLabelPro.value = $"{gone}";
        // Offline players don't count here, so the text also appears when only their list has
        // rows.
        View.emptyCLabelPro.IsShown = there + around == 0;
        View.offlinePlayerButton.IsShown = gone != 0;
        return there;
    }

    protected override Task OnCreate()
    {
        friends = new(View.onlineFriendsListGroup);
        others = new(View.onlineOtherListGroup);
        offline = new(View.offlinePlayerListGroup);
        View.onlinePlayerButton.onClick += () => Fold(View.onlinePlayerButton, View.onlinePlayerListGroup);
        View.offlinePlayerButton.onClick += () => Fold(View.offlinePlayerButton, View.offlineSectionGroup);
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        friends.Clear();
        others.Clear();
        offline.Clear();
    }

    static void Fold(MButton button, Element list)
    {
        // Holds the state before the click: a visible list gives false, so the button gets the
        // class and the list is hidden.
        var isFolded = !list.IsShown;
        button.SetClass("folded", !isFolded);
        list.IsShown = isFolded;
    }
}
