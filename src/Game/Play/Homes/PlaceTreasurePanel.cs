using Veyra.Protocol;

namespace Veyra.Play.Homes;

/// The player's finds: from the bag onto a shelf, and back.
public sealed class PlaceTreasurePanel : UIPanel<PlaceTreasureView>
{
    readonly List<PlacedTreasureWidget> rows = [];
    bool isSending;

    protected override async Task OnOpen()
    {
        InputManager.EnterMode<CommonUiMode>();
        CursorManager.ShowCursor();
        View.closeButton.onClick = () => GoBack();
        await UIManager.PreloadWidget<PlacedTreasureWidget>();
        if (HasView)
            Ask(NetCmd.GetAllPlace(new GetAllPlaceReq())).Forget();
    }

    protected override void OnClose()
    {
        InputManager.ExitMode<CommonUiMode>();
        CursorManager.HideCursor();
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(rows);

    /// One change at a time. What came of it is seen here and in the room.
    async Task Ask(Task<Result<GetAllPlaceRes>> request)
    {
        if (isSending)
            return;
        isSending = true;
        var answer = await request;
        isSending = false;
        if (!HasView || !answer.IsOk())
            return;
        HouseManager.Show(answer.Data);
        Fill(answer.Data);
    }

    /// The message may be used again.
    internal void Fill(GetAllPlaceRes placed)
    {
        MuiUtil.ClearWidgets(rows);
        View.placedScrollView.content.Clear();
        View.bagScrollView.content.Clear();
        View.countLabel.text = $"{placed.ItemList.Count} / {placed.PointList.Count}";
        foreach (var item in placed.ItemList)
        {
            var number = item.UniqueId;
            Add(View.placedScrollView, item.ItemId, 1, () => Ask(NetCmd.RecyclePlaceItem(
                new RecyclePlaceItemReq { HouseId = HouseManager.Here?.HouseCfgId ?? 0, ItemUnique = number })).Forget());
        }
        var free = placed.PointList.Find(static point => point.NowItem == null)?.Entity ?? 0;
        foreach (var (cell, item) in StoreManager.Backpack.Data.Items.OrderBy(static item => item.Key))
            if (Finds.ModelOf(item.CfgId) != null)
                Add(View.bagScrollView, item.CfgId, item.Amount, free == 0 ? null : () => Ask(NetCmd.PlaceHouseItem(
                    new PlaceHouseItemReq { ContainerEntity = free, SourceBackpackIndex = cell })).Forget());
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
