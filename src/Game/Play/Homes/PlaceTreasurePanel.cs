/*
 * Shows the placed items beside the displayable items of the backpack, and moves one between them
 * on request. Every server call goes through Ask, whose successful answer updates the shelves in
 * the scene through HouseManager and then rebuilds both lists with Fill. The rows' actions call
 * Ask again, so the lists change only after the server has answered.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Homes;

/// <summary>Moves found items between the player's bag and the shelves at home.</summary>
public sealed class PlaceTreasurePanel : UIPanel<PlaceTreasureView>
{
    readonly List<PlacedTreasureWidget> rows = [];
    bool isSending;

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        View.closeButton.onClick = () => GoBack();
        StayAtPlace();
        await UIManager.PreloadWidget<PlacedTreasureWidget>();
        // The panel may have been closed while the widget was loading.
        if (HasView)
            Ask(NetCmd.GetAllPlace(new GetAllPlaceReq())).Forget();
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(rows);

    /// <summary>Sends a change and shows its result. Only one change is possible at a time.</summary>
    async Task Ask(Task<Result<GetAllPlaceRes>> request)
    {
        if (isSending)
            return;
        isSending = true;
        var answer = await request;
        isSending = false;
        // After a refusal the lists stay as they were.
        if (!HasView || !answer.IsOk())
            return;
        HouseManager.Show(answer.Data);
        Fill(answer.Data);
    }

    /// <summary>Fills the lists. The message must not be kept, because it may be reused.</summary>
    internal void Fill(GetAllPlaceRes placed)
    {
        MuiUtil.ClearWidgets(rows);
        View.placedScrollView.content.Clear();
        View.bagScrollView.content.Clear();
        View.countLabel.text = $"{placed.ItemList.Count} / {placed.PointList.Count}";
        foreach (var item in placed.ItemList)
        {
            // Copied out of the message, because the action runs later, when the message may have
            // been reused.
            var number = item.UniqueId;
            Add(View.placedScrollView, item.ItemId, 1, () => Ask(NetCmd.RecyclePlaceItem(
                new RecyclePlaceItemReq { HouseId = HouseManager.Here?.HouseCfgId ?? 0, ItemUnique = number })).Forget());
        }
        // The index is taken before filtering, so it stays the place's number on the shelf: with
        // place 0 occupied and 1 and 2 free, the result holds 1 and 2, not 0 and 1. The array is
        // built at once, since Put reads it after the message may have been reused.
        var free = placed.PointList.Select(static (point, index) => (point.Entity, Index: index, point.NowItem))
            .Where(static point => point.NowItem == null)
            .Select(static point => (point.Entity, point.Index)).ToArray();
        var home = ConfigLoader.HouseMap.GetValueOrDefault(HouseManager.Here?.HouseCfgId ?? 0);
        // Rows follow the order of the backpack cells. Items without a model are left out, and
        // without a free place the rows get no action.
        foreach (var (cell, item) in StoreManager.Backpack.Data.Items.OrderBy(static item => item.Key))
            if (Finds.ModelOf(item.CfgId) != null)
                Add(View.bagScrollView, item.CfgId, item.Amount, free.Length == 0 ? null : () => Put(item, cell));

        void Put(Inventory.Item item, int cell)
        {
            // Takes the first free place that fits the item's weight, or simply the first if the
            // home has no configuration. If none fits, FirstOrDefault yields a default tuple,
            // whose Entity is 0.
            var place = free.FirstOrDefault(place =>
                home == null || FindPlaces.Fits(MuiUtil.GetItemWeight(item.CfgId), home, place.Index)).Entity;
            if (place == 0)
                MuiUtil.Refuse("#摆件太大");
            else
                Ask(NetCmd.PlaceHouseItem(new PlaceHouseItemReq { ContainerEntity = place, SourceBackpackIndex = cell })).Forget();
        }
    }

    void Add(MScrollView list, int item, int count, Action? use)
    {
        if (UIManager.CreateWidgetSync<PlacedTreasureWidget>() is not { } row)
            return;
        row.SetInfo(item, count, use);
        rows.Add(row);
        list.AddElement(row.RootElement!);
    }
}
