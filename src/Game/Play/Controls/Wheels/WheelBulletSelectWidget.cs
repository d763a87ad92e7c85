using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>A kind of round that the gun takes, with the number that the player has.</summary>
public sealed class WheelBulletSelectWidget : UIWidget<WheelBulletSelectWidgetView>
{
    Action<int>? change;

    public int BulletId { get; private set; }

    /// <summary>Shows the rounds; a negative count means unlimited.</summary>
    public void SetBulletData(int bulletId, int bulletCount, Action<int> changeBullet)
    {
        (BulletId, change) = (bulletId, changeBullet);
        View.countLabelPro.value = bulletCount < 0 ? "∞" : $"{bulletCount}";
        MuiUtil.ShowPicture(View.bulletsVector, MuiUtil.GetItemIcon(bulletId)).Forget();
    }

    public void ToggleSelected(bool isSelected) => View.bulletsSelectButton.SetClass("selected", isSelected);

    protected override Task OnCreate()
    {
        View.bulletsSelectButton.onPointerDown = _ =>
        {
            if (!View.bulletsSelectButton.HasClass("selected"))
                change?.Invoke(BulletId);
        };
        return Task.CompletedTask;
    }

    protected override void OnClear() => change = null;
}
