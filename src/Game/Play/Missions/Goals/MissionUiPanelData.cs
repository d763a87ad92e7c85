using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>A line in the HUD: its definition from the mission file and its value. Many values have a number for each player.</summary>
public struct MissionUiPanelData
{
    public int panelId;
    public string variableGuid;
    public MissionUiShowType UiShowType;
    public string TextContent;

    /// <summary>Total for a fraction, or maximum of a bar.</summary>
    public int CfgIntValue;

    public DisplayPosition DisplayPosition;
    public PanelType PanelType;
    public TriggerVariableType VariableType;
    public int IntValue;
    public long Int64Value;
    public string? StringValue;
    public List<int>? IntList;
    public List<string>? StringList;

    /// <summary>Server time in milliseconds at which the value was sent.</summary>
    public long SentAt;

    /// <summary>The player's own number; null if the server hasn't sent one.</summary>
    public readonly int? Own => IntList != null && (uint)MissionManager.curPlayerIndex < (uint)IntList.Count
        ? IntList[MissionManager.curPlayerIndex] : VariableType == TriggerVariableType.Int ? IntValue : null;

    /// <summary>Server time in milliseconds at which a countdown with this value ends.</summary>
    public readonly long EndsAt => SentAt + (Own ?? 0);

    /// <summary>The player's own value as text; null if there is none.</summary>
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

    /// <summary>Copies the value, but not the definition.</summary>
    public void FillData(in MissionUiPanelData pushData)
    {
        (VariableType, IntValue, Int64Value) = (pushData.VariableType, pushData.IntValue, pushData.Int64Value);
        (StringValue, IntList, StringList, SentAt) = (pushData.StringValue, pushData.IntList, pushData.StringList, pushData.SentAt);
    }

    /// <summary>Returns the line for the result of the mission; null for lines that don't appear there.</summary>
    public readonly string? GenerateSettlement() => UiShowType switch
    {
        MissionUiShowType.Fraction => $"{LocalizationManager.GetString(TextContent)} {OwnText}/{CfgIntValue}",
        MissionUiShowType.Text => $"{LocalizationManager.GetString(TextContent)} {OwnText}",
        MissionUiShowType.Money => $"{LocalizationManager.GetString(TextContent)} {MissionMoney.Format(Own ?? 0)}",
        MissionUiShowType.TextTime when Own is > 0 and var time =>
            $"{LocalizationManager.GetString(TextContent)} {MissionTime.Format(time)}",
        _ => null,
    };
}
