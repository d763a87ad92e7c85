/*
 * Takes three pictures of social panels filled with made-up players and puts them on one sheet.
 * Open fills the store and shows the first panel, then Take photographs it and goes on to the
 * search and nearby panels. Each panel is closed before the next one opens.
 */
using PicturesTests.Walking;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The social screens: followed players and those in the scene, a search by name, and players nearby.</summary>
public class SocialScreens : GamePicture
{
    protected override async Task Open()
    {
        await Talk.Begin();
        StoreManager.Social.Data.UpdateFollowListAndScenePlayer(
            [Followed(2, "Leo Ferrante", PlayerLocationState.Location, "Harbour Square"),
                Followed(3, "Mia 208", PlayerLocationState.Offline, "")],
            [Around(1, "Leo"), Around(5, "Ann"), Around(6, "Somebody with a name that is long")]);
        await UIManager.Open<SocialPanel>();
    }

    protected override Picture Take()
    {
        // Must come first, as the social panel is closed right after it.
        var lists = base.Take();
        TestGround.WaitFor(UIManager.Close(PanelEnum.Social));
        TestGround.WaitFor(UIManager.Open<SearchFriendPanel>());
        UIManager.TryGetPanel<SearchFriendPanel>(PanelEnum.SearchFriend, out var found);
        // The first result is marked as followed and the others are not, so both kinds of row can
        // be seen.
        found!.ShowFound([new() { Player = Followed(2, "Leo Ferrante", PlayerLocationState.Location, ""), IsFollow = true },
            new() { Player = Followed(7, "Leonora", PlayerLocationState.Offline, "") },
            new() { Player = Followed(8, "Cleo", PlayerLocationState.Location, "") }]);
        // Lets the panel run for half a second before the picture is read. Pass draws the window's
        // camera only in its last few frames.
        Stage.Pass(0.5f);
        var search = Graphics.Read();
        TestGround.WaitFor(UIManager.Close(PanelEnum.SearchFriend));
        TestGround.WaitFor(UIManager.Open<NearbyPlayersPanel>());
        Stage.Pass(0.5f);
        return Sheet.Of([lists, search, Graphics.Read()], 1);
    }

    /// <summary>
    /// The id also decides the gender, so 2 gives 1 and 3 gives 2.
    /// </summary>
    static ScenePlayerProto Followed(ulong id, string name, PlayerLocationState state, string place) => new()
    {
        UserBase = new() { AccountId = id, RoleId = id, RoleName = name, Gender = (int)(id % 2) + 1, LastOnlineTime = 5 },
        PlayerLocationState = state, PlayerLocationText = place, RoleLevel = 12,
    };

    static BriefPlayerInfo Around(ulong id, string name) =>
        new() { EntityId = id, BaseInfo = new() { Id = id, RoleId = id, Name = name, Gender = (uint)id % 2 + 1 }, RoleLevel = 3 };
}
