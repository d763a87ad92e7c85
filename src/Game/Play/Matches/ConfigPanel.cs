using System.Globalization;
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// Packing for a loot run: of all that is in the bag each piece comes along or stays, and each kilo counts.
public sealed class ConfigPanel : UIPanel<ConfigView>
{
    ConfigItemConWidget? items;
    ConfigConfirmWidget? confirm;
    ModelPart? picture;
    int clock = -1;

    static StoreMatchInfoData Match => StoreManager.MatchInfo.Data;

    internal static double MostWeight => ConfigLoader.BackpackInitMap.Values.FirstOrDefault()?.showMaxSize ?? 0;

    public override bool GoBack() => false;

    protected override async Task OnOpen()
    {
        InputManager.EnterMode<CommonUiMode>();
        CursorManager.ShowCursor();
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(true);
        items = await UIManager.CreateWidget<ConfigItemConWidget>();
        confirm = await UIManager.CreateWidget<ConfigConfirmWidget>();
        if (!HasView)
            return;
        View.contentGroup.Add(items!.RootElement!);
        View.contentGroup.Add(confirm!.RootElement!);
        items.SetData(Choose);
        confirm.SetData(static () => NetCmd.PlayReadyFinish(new PlayReadyFinishReq()));
        Listen(MatchEvents.MatchChanged, Refresh);
        Listen(MatchEvents.MatchStateChanged, static state =>
        {
            if (state != MatchStateProto.Ready)
                UIManager.Close(PanelEnum.Config).Forget();
        });
        clock = TimeManager.StartCountdownByEndTime(Match.EndStamp, left => View.timeDisplayLabelPro.value = TimeManager.GetTimeFormat(left), null);
        Refresh();
        if (DataManager.Player?.BaseInfo is { } own && await MuiModelTool.ShowModel((ConfigEnum.Gender)own.Gender, own.PartList.Values.Select(static part => new Protocol.AvatarPart { PartId = part.PartId, ItemId = part.ItemId }), 720, 960) is { } shown)
        {
            if (HasView)
                (picture = shown).ShowIn(View.modelImage);
            else
                MuiModelTool.ClearModel(shown.index);
        }
    }

    protected override void OnClose()
    {
        TimeManager.CancelCountdown(clock);
        InputManager.ExitMode<CommonUiMode>();
        CursorManager.HideCursor();
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(false);
    }

    protected override void OnClear()
    {
        MuiModelTool.ClearModel(picture?.index ?? 0);
        items?.Clear();
        confirm?.Clear();
    }

    internal static float WeightOf(Inventory.Item? item) => item == null || item is ItemWeapon ? 0 : MuiUtil.GetItemWeight(item.CfgId) * item.Amount;

    /// What is too heavy stays, and he reads it.
    static void Choose(int cell)
    {
        var taken = Match.TakeItem.ToHashSet();
        var bag = StoreManager.Backpack.Data;
        if (!taken.Remove(cell))
        {
            if (taken.Sum(one => WeightOf(bag.GetItemByIndex(one))) + WeightOf(bag.GetItemByIndex(cell)) > MostWeight)
            {
                MuiUtil.Refuse("#太重了，拿不动");
                return;
            }
            taken.Add(cell);
        }
        StoreManager.MatchInfo.Op.Pack(taken);
    }

    void Refresh()
    {
        if (!HasView)
            return;
        var taken = Match.TakeItem.Select(StoreManager.Backpack.Data.GetItemByIndex).OfType<Inventory.Item>().ToArray();
        View.totalValueAmountLabelPro.value = MuiUtil.GetMoneyIntString(taken.Sum(static item => MuiUtil.GetItemPriceFromTable(item.CfgId) * item.Amount));
        View.currentItemLabelPro.value = string.Create(CultureInfo.InvariantCulture, $"{taken.Sum(WeightOf):0.0}");
        View.maxItemLabelPro.value = string.Create(CultureInfo.InvariantCulture, $"/ {MostWeight:0.0} kg");
        items?.Refresh(Match.TakeItem.ToHashSet());
        confirm?.Refresh(Match);
    }
}
