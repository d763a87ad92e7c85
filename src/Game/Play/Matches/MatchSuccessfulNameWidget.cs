using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// Somebody who comes along: his face and his name.
public sealed class MatchSuccessfulNameWidget : UIWidget<MatchSuccessfulNameWidgetView>
{
    ulong account;

    public void Init(UserBaseProto player)
    {
        account = player.AccountId;
        View.nameLabelPro.Written = player.RoleName ?? "";
        AvatarManager.TryTakeAvatar(account, player.AvatarList.Select(static part => part.ItemId));
        ShowFace().Forget();
    }

    /// A stranger's picture is only taken now.
    protected override Task OnCreate()
    {
        Listen(AvatarEvents.HeadIconTaken, taken =>
        {
            if (taken == account)
                ShowFace().Forget();
        });
        return Task.CompletedTask;
    }

    async Task ShowFace()
    {
        if (await AvatarManager.GetAvatar(account) is { } face && HasView)
            View.avatarImage.Style.BackgroundImage = new TexturePicture(face);
    }
}
