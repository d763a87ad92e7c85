/*
 * Sends the typed word to the server and shows the players it returns in a grid. The button and
 * the submitted field both start Search, which hands a successful answer to ShowFound; the grid
 * then fills its rows from userList by index. So userList has to be complete before the grid is
 * refreshed.
 */
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Social;

/// <summary>Searches for players by a part of their name or by their complete id.</summary>
public sealed class SearchFriendPanel : UIPanel<SearchFriendView>
{
    const int LongestWord = 20;

    readonly List<PlayerInfo> userList = [];

    public void ShowFound(PBList<PlayerInfo> users)
    {
        userList.Clear();
        for (var i = 0; i < users.Count; i++)
        {
            // The grid reads userList whenever it fills a row, so the panel keeps copies of its
            // own instead of the answer's objects.
            var kept = new PlayerInfo();
            kept.CloneFrom(users[i]);
            userList.Add(kept);
        }
        View.playersGridView.Refresh(userList.Count);
        View.emptyGroup.IsShown = userList.Count == 0;
    }

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        View.closeButton.onClick += static () => UIManager.Close(PanelEnum.SearchFriend).Forget();
        View.searchButton.onClick += () => Search().Forget();
        View.searchTextField.On<ValueChangedEvent<string>>(KeepShort);
        View.searchTextField.Submitted += () => Search().Forget();
        await UIManager.PreloadWidget<SearchFriendOptionWidget>();
        if (!HasView)
            return;
        View.playersGridView.RegisterWidget(static () => UIManager.CreateWidgetSync<SearchFriendOptionWidget>()!,
            (widget, index) => ((SearchFriendOptionWidget)widget).SetData(userList[index]));
        // Stays hidden until a search has found nobody.
        View.emptyGroup.IsShown = false;
        View.searchTextField.Focus();
    }

    protected override void OnClose() => View.playersGridView.Dispose();

    /// <summary>Removes spaces and line breaks, which names can't contain, and limits the length.</summary>
    void KeepShort(ValueChangedEvent<string> change)
    {
        // The whole change is rejected, not just the sign: pasting "a b" into an empty field
        // leaves it empty. SetWithoutNotify keeps this handler from being called again.
        if (change.New.Any(static sign => sign is ' ' or '\n' or '\r'))
            View.searchTextField.SetWithoutNotify(change.Old);
        else if (change.New.Length > LongestWord)
            View.searchTextField.SetWithoutNotify(change.Old.Length > LongestWord ? change.Old[..LongestWord] : change.Old);
    }

    async Task Search()
    {
        var word = View.searchTextField.Value;
        if (string.IsNullOrWhiteSpace(word))
        {
            MuiUtil.Refuse("#请输入玩家昵称或UID进行搜索");
            return;
        }
        var answer = await NetCmd.SearchUser(new SearchUserReq { SearchWord = word });
        if (!HasView)
            return;
        // A failed search leaves the earlier results in the grid.
        if (!answer.IsOk())
        {
            MuiUtil.Refuse(NetManager.Explain(answer.Error));
            return;
        }
        ShowFound(answer.Data.UserList);
    }
}
