using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>Shows the moods of people in the city as pictures above their heads, at most one for each person.</summary>
public sealed partial class HudSharedPanel
{
    /// <summary>Height in metres of the picture above the person's feet.</summary>
    const float MoodHeight = 2.05f;

    /// <summary>Distance in metres beyond which the picture is hidden.</summary>
    const float MoodSight = 25;

    /// <summary>Seconds in which the picture grows at the start and shrinks at the end.</summary>
    const float Grows = 0.15f;

    readonly List<(Element Mark, MonsterController Who, double Since, double Until)> moods = [];

    void ShowMood(MonsterController who, string icon, float seconds)
    {
        var old = moods.FindIndex(mood => mood.Who == who);
        if (old >= 0)
            RemoveMood(old);
        var bubble = new Element { Picking = Picking.Ignore };
        bubble.AddClass("mood");
        var sign = new Element { Picking = Picking.Ignore };
        sign.AddClass("mood-sign");
        MuiUtil.ShowPicture(sign, icon).Forget();
        bubble.Add(sign);
        View.pedNameGroup.Add(bubble);
        moods.Add((bubble, who, Time.Now, Time.Now + seconds));
    }

    void UpdateMoods()
    {
        for (var i = moods.Count - 1; i >= 0; i--)
        {
            var (mark, who, since, until) = moods[i];
            if (Time.Now > until || who.Alive() == null || who.IsDisposed)
            {
                RemoveMood(i);
                continue;
            }
            var place = Vector2.Zero;
            var isSeen = PlayerManager.PlayerTransform is { } player
                && System.Numerics.Vector3.Distance(player.Position, who.Transform.Position) < MoodSight
                && MuiUtil.CalcWorldPosToUiPos(who.Transform.Position + Vector3.UnitY * MoodHeight, out place);
            mark.Style.Visibility = isSeen ? Visibility.Visible : Visibility.Hidden;
            mark.Style.Translate = new Length2(place.X, place.Y);
            mark.Style.Scale = new Vector2(Math.Clamp((float)Math.Min(Time.Now - since, until - Time.Now) / Grows, 0.01f, 1));
        }
    }

    void RemoveMood(int index)
    {
        View.pedNameGroup.Remove(moods[index].Mark);
        moods.RemoveAt(index);
    }
}
