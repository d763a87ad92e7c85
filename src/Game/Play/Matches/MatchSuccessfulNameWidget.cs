using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// Somebody who comes along: his face and his name.
public sealed class MatchSuccessfulNameWidget : UIWidget<MatchSuccessfulNameWidgetView>
{
    public void Init(UserBaseProto player)
    {
        View.nameLabelPro.Written = player.RoleName ?? "";
        ShowFace(player.AccountId, [.. player.AvatarList.Select(static part => part.ItemId)]).Forget();
    }

    async Task ShowFace(ulong account, int[] look)
    {
        AvatarManager.TryTakeAvatar(account, look);
        if (await AvatarManager.GetAvatar(account) is { } face && HasView)
            View.avatarImage.Style.BackgroundImage = new TexturePicture(face);
    }
}
