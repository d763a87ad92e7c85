/*
 * Fills a list with homes and keeps the index of the selected one in at, which both buttons use to
 * look up the ID in houses. InitVisit or Init supplies the homes through Fill, and Select then
 * marks an option. Only InitVisit sets owner, so it stays 0 for the player's own homes.
 */
using Veyra.Protocol;

namespace Veyra.Play.Homes;

/// <summary>Lets the player choose one of several homes, to enter it or to move there.</summary>
public sealed class PropertyStoreSwitchPanel : UIPanel<PropertyStoreSwitchView>
{
    readonly List<ProperyOptionWidget> options = [];
    IReadOnlyList<int> houses = [];
    ulong owner;
    int at;

    /// <summary>Shows the homes of another player, for a visit.</summary>
    public void InitVisit(ulong targetRoleId, string playerName, IEnumerable<int> houseList)
    {
        owner = targetRoleId;
        View.titleLabel.text = Phrase.Of("拜访[{0}]", playerName);
        View.myHouseButton.IsShown = false;
        Fill([.. houseList]);
    }

    /// <summary>Shows the player's own homes.</summary>
    public void Init(IEnumerable<int> houseList) => Fill([.. houseList]);

    protected override Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        View.closeButton.onClick = () => GoBack();
        View.enterButton.onClick = () =>
        {
            // Reads houses and at when clicked, so it enters the home selected at that moment.
            HouseManager.GoIn(houses[at], owner).Forget();
            GoBack();
        };
        View.myHouseButton.onClick = () =>
        {
            StoreManager.House.Op.ChooseMyHouse(houses[at]);
            // ChooseMyHouse has already set MyHouseId, so selecting the same home again disables
            // the button.
            Select(at);
        };
        return UIManager.PreloadWidget<ProperyOptionWidget>();
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(options);

    void Fill(IReadOnlyList<int> list)
    {
        houses = list;
        for (var i = 0; i < list.Count; i++)
            if (UIManager.CreateWidgetSync<ProperyOptionWidget>() is { } option)
            {
                // The two zeros are the garage spaces. With a total of 0, the option leaves its
                // space label empty.
                option.Init(i, list[i], 0, 0, Select);
                options.Add(option);
                View.houseScrollView.AddElement(option.RootElement!);
            }
        // An empty list has no valid index, so entering is disabled and Select, which reads
        // houses[index], is not called.
        View.enterButton.IsEnabled = list.Count > 0;
        if (list.Count > 0)
            Select(0);
    }

    void Select(int index)
    {
        at = index;
        for (var i = 0; i < options.Count; i++)
            options[i].SetSelected(i == index);
        View.myHouseButton.IsEnabled = houses[index] != StoreManager.House.Data.MyHouseId;
    }
}
