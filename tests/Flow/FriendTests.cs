using Engine.Assets;
using Engine.Input;
using Veyra.Play.Homes;
using Veyra.Protocol;

namespace FlowTests;

public class FriendTests
{
    const string Hint = "to move around";

    /// <summary>
    /// Another player adds the new player as a friend, who then tries to visit him. Each refusal must be shown at once, over the list of
    /// friends, and the hint for new players must not lie over that list.
    /// </summary>
    [Fact]
    public void A_friend_without_a_home_cant_be_visited()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
        using var bo = server.Join("Boris");
        Task.Run(() => bo.Ask(LogicCmd.AddFollow, new FollowReq { AccountId = 1 })).Wait();
        game.RestUntil(static () => PlayedGame.IsRead("Boris has added you as a friend. You can do the same under Friends."));
        game.RestUntil(static () => PlayedGame.IsRead(Hint));

        StoreManager.Social.Op.ToggleFollow(bo.Account, FollowEntry.Life);
        UIManager.Open<SocialPanel>().Forget();
        game.RestUntil(() => StoreManager.Social.Data.FollowDict.ContainsKey(bo.Account) && PlayedGame.IsSeen("btn-visit"));
        game.Run(0.3);
        Assert.False(PlayedGame.IsRead(Hint));
        game.ClickOn("btn-visit");
        game.RestUntil(static () => PlayedGame.IsRead("This player has no home."));
        Assert.True(PlayedGame.IsSeen("btn-visit"));

        HouseManager.GoIn(Veyra.Config.ConfigLoader.HouseMap.Values.First(static house => house.subSceneId > 0).id,
            StoreManager.Social.Data.FollowDict[bo.Account].UserBase!.RoleId).Forget();
        game.RestUntil(static () => PlayedGame.IsRead("Nobody is at home."));

        // The hint comes back after a while, so that it doesn't flash up between two screens.
        game.Click(Key.Escape);
        game.RestUntil(static () => !PlayedGame.IsSeen("btn-visit"));
        Assert.False(PlayedGame.IsRead(Hint));
        game.RestUntil(static () => PlayedGame.IsRead(Hint));
    }
}
