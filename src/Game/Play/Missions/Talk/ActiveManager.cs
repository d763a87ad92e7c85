/*
 * Turns server messages into tips, dialogues and cut scenes, and keeps no state of its own. A
 * delivery result becomes one tip of up to four lines, a narration is looked up in two tables and
 * then spoken or shown as text, and a cut scene event goes to CutSceneManager. Dialogues and cut
 * scenes are started without waiting for their end.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>Plays dialogues and shows messages that the server triggers outside of missions.</summary>
public static class ActiveManager
{
    /// <summary>Shows the result of a delivery, line by line.</summary>
    public static void ReceiveDeliverGoodsSettle(DeliverGoodsSettleNtf message) => MuiUtil.ShowCommonTips(new SettlementTipInfo
    {
        TipId = "DeliverGoodsSettle", ShowTime = 8, title = message.DeliverTitle,
        content = string.Join('\n', new[]
        {
            Line(message.DeliverText, $"{message.DeliverCount} / {message.DeliverTotal}", message.DeliverTotal),
            Line(message.ExtraRewardText, Prices.Show(message.ExtraReward), message.ExtraReward),
            Line(message.BonusRewardText, Prices.Show(message.BonusReward), message.BonusReward),
            Line(message.TotalText, Prices.Show(message.TotalReward), 1),
        }.OfType<string>()),
    });

    /// <summary>Plays an entry of the table Narrate, as a phone call or as a message.</summary>
    public static void TriggerEvent(NarrateTriggerNtf message)
    {
        if (!ConfigLoader.NarrateMap.TryGetValue(message.CfgId, out var row)
            || !ConfigLoader.NarrateItemMap.TryGetValue(row.narrateItem, out var item))
        {
            MLog.Warning?.Log(LogModule.Mission + $"The tables have no narration {message.CfgId}.");
            return;
        }
        // One phone or radio style in the list is enough for a spoken dialogue, whose package id
        // is intParam; otherwise stringParam gives the text of a tip.
        if (item.styleType.Contains(ConfigEnum.NarrateStyleType.Phone) || item.styleType.Contains(ConfigEnum.NarrateStyleType.Radio))
            MissionDialogueManager.Play(row.intParam, isCall: true).Forget();
        else
            MuiUtil.ShowCommonTips(new MessageTipInfo { message = Phrase.Of(row.stringParam), ShowTime = 8 });
    }

    internal static void SetHumanCutSceneEvent(HumanCutSceneEvent message)
    {
        if (message.Stop)
            CutSceneManager.StopTimeline();
        else
            CutSceneManager.Play(message.CfgId).Forget();
    }

    /// <summary>
    /// Null lets the caller's OfType drop the line, so a bonus of 0 isn't listed; the total passes
    /// 1 as its amount and therefore appears even when it is 0.
    /// </summary>
    static string? Line(string? name, string value, int amount) => amount == 0 ? null : $"{name} {value}";
}
