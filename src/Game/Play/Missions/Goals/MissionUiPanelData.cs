using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// One live line on the screen: what its designer says of it, and its value, of which there is one for each player.
public struct MissionUiPanelData
{
    public int panelId;
    public string variableGuid;
    public MissionUiShowType UiShowType;
    public string TextContent;

    /// How many there are in all, or the most of a bar.
    public int CfgIntValue;

    public DisplayPosition DisplayPosition;
    public PanelType PanelType;
    public TriggerVariableType VariableType;
    public int IntValue;
    public long Int64Value;
    public string? StringValue;
    public List<int>? IntList;
    public List<string>? StringList;

    /// <summary>When the server sent the value, on its clock, in milliseconds.</summary>
    public long SentAt;

    /// Null as long as nothing was told for this player.
    public readonly int? Own => IntList != null && (uint)MissionManager.curPlayerIndex < (uint)IntList.Count
        ? IntList[MissionManager.curPlayerIndex] : VariableType == TriggerVariableType.Int ? IntValue : null;

    /// <summary>The moment at which a clock with this value has run down, on the server's clock, in milliseconds.</summary>
    public readonly long EndsAt => SentAt + (Own ?? 0);

    /// The same for words.
    public readonly string? OwnText => VariableType switch
    {
        TriggerVariableType.String => StringValue,
        TriggerVariableType.StringList when StringList != null && (uint)MissionManager.curPlayerIndex < (uint)StringList.Count =>
            StringList[MissionManager.curPlayerIndex],
        TriggerVariableType.Int64 => $"{Int64Value}",
        _ => Own is { } number ? $"{number}" : null,
    };

    public void UpdateVariable(TriggerVariable variable)
    {
        variableGuid = variable.VariableGuid ?? "";
        VariableType = variable.VariableType;
        SentAt = DayTimeManager.GetSendingTimeStamp();
        if (variable.VariableValue is not { } value)
            return;
        switch (VariableType)
        {
            case TriggerVariableType.Int:
                IntValue = value.IntValue;
                break;
            case TriggerVariableType.Int64:
                Int64Value = value.Int64Value;
                break;
            case TriggerVariableType.String:
                StringValue = value.StringValue;
                break;
            case TriggerVariableType.IntList:
                IntList ??= [];
                IntList.Clear();
                IntList.AddRange(value.IntList);
                break;
            case TriggerVariableType.StringList:
                StringList ??= [];
                StringList.Clear();
                StringList.AddRange(value.StringList);
                break;
            default:
                MLog.Debug?.Log(LogModule.Mission + $"Update variable failed. Type {VariableType} can not be parsed.");
                break;
        }
    }

    /// Takes over the value alone.
    public void FillData(in MissionUiPanelData pushData)
    {
        (VariableType, IntValue, Int64Value) = (pushData.VariableType, pushData.IntValue, pushData.Int64Value);
        (StringValue, IntList, StringList, SentAt) = (pushData.StringValue, pushData.IntList, pushData.StringList, pushData.SentAt);
    }

    /// Its line in the summary; null for what has none.
    public readonly string? GenerateSettlement() => UiShowType switch
    {
        MissionUiShowType.Fraction => $"{LocalizationManager.GetString(TextContent)} {OwnText}/{CfgIntValue}",
        MissionUiShowType.Text => $"{LocalizationManager.GetString(TextContent)} {OwnText}",
        MissionUiShowType.Money => $"{LocalizationManager.GetString(TextContent)} {MissionMoney.Format(Own ?? 0)}",
        MissionUiShowType.TextTime when Own is { } time =>
            $"{LocalizationManager.GetString(TextContent)} {TimeSpan.FromMilliseconds(time):m\\:ss\\.f}",
        _ => null,
    };
}
