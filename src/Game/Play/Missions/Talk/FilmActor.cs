/*
 * Puts a double of the player into a cut scene. Enter loads a body for his gender, dresses it,
 * connects the timeline's tracks and only then hides the real character, so CutSceneManager awaits
 * it before it starts the timeline. Leave shows the character again and must get the same
 * timeline.
 */
using Engine.Animation;
using Veyra.Config;

namespace Veyra.Play.Missions;

/// <summary>Places a copy of the player's character in a cut scene, in his clothes, and hides the character itself.</summary>
static class FilmActor
{
    const string Man = "Prefab/Character/Base/Timeline_Player_Male.prefab", Woman = "Prefab/Character/Base/Timeline_Player_FeMale.prefab";

    internal static async Task Enter(TimelinePlayer film)
    {
        var isWoman = DataManager.Player?.BaseInfo?.Gender == 2;
        if (await LoaderManager.InstantiateAsync(isWoman ? Woman : Man, film.Transform) is not { } body)
            return;
        // The cut scene can be destroyed while the body loads, so this is checked after the wait.
        if (film.Alive() == null)
        {
            body.Destroy();
            return;
        }
        // Stays inactive until it is dressed and bound, so that no unfinished body is seen.
        body.IsActive = false;
        body.Transform.SetPose(film.Transform.Position, film.Transform.Rotation);
        var looks = body.Get<BodyPartsMap>() ?? body.Add<BodyPartsMap>();
        await looks.SetOpenLod(false);
        looks.SetGender(isWoman ? ConfigEnum.Gender.Female : ConfigEnum.Gender.Male);
        if (DataManager.Player?.BaseInfo is { } own)
            await looks.ApplyPartList(
                [.. own.PartList.Values.Select(static part => ((ConfigEnum.AvatarPartType)part.PartId, part.ItemId))]);
        if (film.Alive() == null)
            return;
        // Only the animation track named after the player's gender moves the body: for a woman,
        // "Woman" is bound, while "Man" and other animation tracks are muted.
        foreach (var track in film.Outputs)
            if (track is CameraTrack)
                film.Bind(track, CameraManager.CameraKit.RigBrain);
            else if (track is AnimationTrack && track.Name == (isWoman ? "Woman" : "Man"))
                film.Bind(track, body.Get<LayerPlayer>());
            else if (track is AnimationTrack)
                film.SetMuted(track, true);
        body.IsActive = true;
        if (PlayerManager.Controller.Alive() is { } player)
            player.SetHidden(film, true);
    }

    internal static void Leave(TimelinePlayer film)
    {
        if (PlayerManager.Controller.Alive() is { } player)
            player.SetHidden(film, false);
    }
}
