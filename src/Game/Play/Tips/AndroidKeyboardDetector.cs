using Engine.Drawing;

namespace Veyra.Play.Tips;

/// <summary>Estimates the height of an on-screen keyboard from how much the window shrinks while the player writes.</summary>
public sealed class AndroidKeyboardDetector : IDisposable
{
    /// <summary>Height in pixels of the system's own bars. If the window shrinks by no more than this, there is no keyboard.</summary>
    const float Bars = 50;

    float detectionInterval = 0.1f, heightThreshold = 10, fullHeight, height;

    /// <summary>Number of the current detection. A loop that belongs to an earlier one stops.</summary>
    int round;

    public static AndroidKeyboardDetector Instance { get; } = new();

    public event Action<float>? OnKeyboardHeightChanged;

    public event Action<bool>? OnKeyboardVisibilityChanged;

    bool IsDetecting { get; set; }

    public float GetCurrentKeyboardHeight() => height;

    public bool IsKeyboardVisible() => height > 0;

    public float GetKeyboardHeightPercentage() => Graphics.ScreenSize.Y < 1 ? 0 : height / Graphics.ScreenSize.Y;

    public float GetAvailableScreenHeight() => Graphics.ScreenSize.Y - height;

    public void SetDetectionInterval(float interval) => detectionInterval = Math.Max(interval, 0.05f);

    public void SetHeightThreshold(float threshold) => heightThreshold = Math.Max(threshold, 1);

    /// <summary>Starts the detection. The window's present height counts as the height without a keyboard.</summary>
    public void StartDetection()
    {
        if (IsDetecting)
            return;
        IsDetecting = true;
        fullHeight = Graphics.ScreenSize.Y;
        Poll(++round).Forget();
    }

    public void StopDetection()
    {
        if (!IsDetecting)
            return;
        IsDetecting = false;
        round++;
        Set(0);
    }

    public void Dispose()
    {
        StopDetection();
        (OnKeyboardHeightChanged, OnKeyboardVisibilityChanged) = (null, null);
    }

    /// <summary>Returns the height of the keyboard in pixels, at most half of the visible height; 0 if there is none.</summary>
    internal static float Estimate(float whole, float now) => whole - now > Bars ? Math.Min(whole - now, now / 2) : 0;

    async Task Poll(int own)
    {
        while (own == round)
        {
            if (Estimate(fullHeight, Graphics.ScreenSize.Y) is var now && Math.Abs(now - height) > heightThreshold)
                Set(now);
            await Frame.Delay(detectionInterval);
        }
    }

    void Set(float now)
    {
        var (wasVisible, changed) = (IsKeyboardVisible(), now != height);
        height = now;
        if (wasVisible != IsKeyboardVisible())
            OnKeyboardVisibilityChanged?.Invoke(IsKeyboardVisible());
        if (changed)
            OnKeyboardHeightChanged?.Invoke(now);
    }
}
