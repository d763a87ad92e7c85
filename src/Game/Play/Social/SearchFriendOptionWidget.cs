/*
 * Shows one search result with buttons to follow the player or open his career page. The follow
 * state first comes from the result, and each RefreshFollowListUI event then has it read again
 * from the store.
 */
using Veyra.Protocol;

namespace Veyra.Play.Social;

/// <summary>A player in the search results.</summary>
public sealed class SearchFriendOptionWidget : UIWidget<SearchFriendOptionWidgetView>
{
    UserBaseProto user = new();

    public void SetData(PlayerInfo info)
    {
        // A result without user data is shown as an empty user.
        user = info.Player?.UserBase ?? new();
        View.playerNameLabelPro.Written = user.RoleName ?? "";
        View.playerUIDLabelPro.value = $"UID {user.AccountId}";
        // Both symbols are visible for a gender that is neither 1 nor 2.
        View.maleImage.IsShown = user.Gender != 2;
        View.femaleImage.IsShown = user.Gender != 1;
        View.onlineImage.SetClass("offline", info.Player?.PlayerLocationState == PlayerLocationState.Offline);
        ShowFollowed(info.IsFollow);
    }

    protected override Task OnCreate()
    {
        View.followButton.onClick += () => StoreManager.Social.Op.ToggleFollow(user.AccountId, FollowEntry.SearchUser);
        View.avatarButton.onClick += () => StoreManager.Social.Op.ShowCareer(user.RoleId);
        Listen(SocialEvents.RefreshFollowListUI, () => ShowFollowed(StoreManager.Social.Data.FollowDict.ContainsKey(user.AccountId)));
        return Task.CompletedTask;
    }

    void ShowFollowed(bool isFollowed)
    {
        View.followLabelPro.value = isFollowed ? "#已关注" : "#关注";
        View.followButton.SetClass("followed", isFollowed);
    }
}
