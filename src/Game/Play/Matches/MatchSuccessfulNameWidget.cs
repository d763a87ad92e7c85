/*
 * Writes a player's name at once and adds his model picture when it has loaded, clearing that
 * model again together with the widget.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Shows the name and appearance of a player in a match that has been found.</summary>
public sealed class MatchSuccessfulNameWidget : UIWidget<MatchSuccessfulNameWidgetView>
{
    const int Width = 300, Height = 480;

    ModelPart? picture;

    public void Init(UserBaseProto player)
    {
        View.nameLabelPro.Written = player.RoleName ?? "";
        ShowLooks((ConfigEnum.Gender)player.Gender, [.. player.AvatarList.Select(static part =>
            new Protocol.AvatarPart { PartId = part.PartId, ItemId = part.ItemId })]).Forget();
    }

    protected override void OnClear() => MuiModelTool.ClearModel(picture?.index ?? 0);

    async Task ShowLooks(ConfigEnum.Gender gender, Protocol.AvatarPart[] parts)
    {
        if (await MuiModelTool.ShowModel(gender, parts, Width, Height) is not { } shown)
            return;
        // The widget may have been cleared during loading. Its cleanup didn't know this model yet,
        // so the model must be cleared here.
        if (HasView)
            (picture = shown).ShowIn(View.avatarImage);
        else
            MuiModelTool.ClearModel(shown.index);
    }
}
