namespace Veyra.Play.Hud;

/// <summary>Fills the bar of the old level, goes on with the new one, and closes the banner.</summary>
public sealed class ExpBoostBannerWidget : UIWidget<ExpBoostBannerWidgetView>
{
    /// <summary>Speed at which the bar fills, in full bars per second.</summary>
    const float Speed = 2;

    bool isEnd = true;
    float endTime;
    int curLv;
    int targetLv;
    float curVal;
    float maxVal;

    public void SetNewLevelAndExp(int oldLv, int newLv, float oldVal, float newVal)
    {
        targetLv = newLv;
        curVal = oldVal;
        maxVal = newVal;
        isEnd = false;
        ShowLevel(oldLv);
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (isEnd)
        {
            if (endTime > 0 && (endTime -= deltaTime) <= 0)
                UIManager.Close(PanelEnum.ExpBoostBanner).Forget();
            return;
        }
        curVal += deltaTime * Speed;
        if (curLv != targetLv && curVal >= 1)
        {
            curVal--;
            ShowLevel(targetLv);
        }
        else if (curLv == targetLv && curVal >= maxVal)
        {
            curVal = maxVal;
            isEnd = true;
            endTime = 1;
        }
        View.PlayerLevelExpProgressBar.SetValue(curVal);
    }

    void ShowLevel(int level)
    {
        curLv = level;
        View.levelDefaultLabelPro.value = $"{level}";
        View.levelNextLabelPro.value = $"{level + 1}";
    }
}
