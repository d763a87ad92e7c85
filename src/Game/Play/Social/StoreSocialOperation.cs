/*
 * Carries out the requests of the social screens and stores their results in data. ToggleFollow
 * decides between following, a confirmation and a refusal; Change waits for the server and, on
 * success, loads the lists anew through GetFollowList instead of editing them. That method ends
 * with RefreshFollowListUI, from which the widgets learn of the new state.
 */
using Veyra.Protocol;

namespace Veyra.Play.Social;

public sealed class StoreSocialOperation : StoreOperation<StoreSocialData>
{
    /// <summary>Requests the followed players and those in the scene. If either request fails, the lists stay as they are.</summary>
    public async Task GetFollowList()
    {
        // Both requests are started before either is awaited, so they run side by side.
        var follows = NetCmd.GetFollowList(new NullReq());
        var players = NetCmd.GetAllScenePlayerInfo(new GetAllPlayerInfoReq());
        await Task.WhenAll(follows, players);
        if (follows.Result.IsOk() && players.Result.IsOk())
            data.UpdateFollowListAndScenePlayer(follows.Result.Data.FollowList, players.Result.Data.PlayerInfo);
        else
            MLog.Warning?.Log(LogModule.UI + " StoreSocialOperation GetFollowList Get follow list failed, error: "
                + (players.Result.IsOk() ? follows.Result.Error.msg : players.Result.Error.msg));
        // Sent after a failed answer as well; listeners then show the old lists again.
        EventManager.SendEvent(SocialEvents.RefreshFollowListUI);
    }

    /// <summary>Follows a player, or asks whether to stop following him.</summary>
    public void ToggleFollow(ulong accountId, FollowEntry entry)
    {
        // Checked before the limit, so that a player with a full list can still stop following
        // someone.
        if (data.FollowDict.ContainsKey(accountId))
            PopupManager.Show(new PopupInfoConfirm("#确定要取消关注TA吗", () =>
            {
                PopupManager.Hide();
                Change(NetCmd.DelFollow(new FollowReq { AccountId = accountId }), "DelFollow", accountId).Forget();
            }, PopupManager.Hide));
        else if (data.CheckFollowNumberIsMax())
            MuiUtil.Refuse("#关注人数已到达上限");
        else if (accountId == DataManager.Player?.BaseInfo?.Id)
            MuiUtil.Refuse("#不能关注自己");
        else
            Change(NetCmd.AddFollow(new FollowReq { AccountId = accountId, Entry = entry }), "AddFollow", accountId).Forget();
    }

    public void ShowCareer(ulong roleId)
    {
        data.CheckCareerRoleId = roleId;
        UIManager.Open<CareerPanel>().Forget();
    }

    async Task Change(Task<Result<FollowRes>> change, string name, ulong accountId)
    {
        // The request is already under way here, and the event is recorded whatever the answer
        // will be.
        Trace.PostEvent(name, attributes: new Dictionary<string, string>
            { ["FromAccountId"] = Trace.Info.userId, ["ToAccountId"] = $"{accountId}" });
        var answer = await change;
        if (answer.IsOk())
            await GetFollowList();
        else
            MuiUtil.Refuse(NetManager.Explain(answer.Error));
    }
}
