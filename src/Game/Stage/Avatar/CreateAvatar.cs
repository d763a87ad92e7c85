using Engine.Animation;
using Veyra.Config;
using SceneObject = Engine.SceneObject;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// <summary>
/// Creates a character for a cutscene, with random clothes, those of a group, or the look of a resident. Its movements come from a
/// timeline.
/// </summary>
public sealed class CreateAvatar : Behaviour
{
    const string Man = "Prefab/Character/Base/Timeline_Player_Male.prefab", Woman = "Prefab/Character/Base/Timeline_Player_FeMale.prefab";

    const string Track = "Animation";

    SceneObject? body;

    /// <summary>Gender of the character. If it isn't set, the character is female.</summary>
    public ConfigEnum.Gender Gender;

    public bool IsRandomAppearance = true;

    public int AvatarPartGroupId;

    /// <summary>ID of a resident whose appearance is used instead of a group.</summary>
    public int NpcId;

    public TimelineAsset? Asset;

    /// <summary>Times at which the character speaks: start and duration in seconds.</summary>
    public Vector2[] Says = [];

    /// <summary>Whether the character stays invisible until <see cref="Play"/> is called.</summary>
    public bool WaitsForFilm;

    /// <summary>Completes when the character is dressed or can't be created.</summary>
    public Task Ready { get; private set; } = Task.CompletedTask;

    public void Play()
    {
        if (body.Alive() == null)
            return;
        body!.IsActive = true;
        if (Asset == null || Get<TimelinePlayer>() is not { } player)
            return;
        player.Asset = Asset;
        foreach (var track in player.Outputs)
            if (track is AnimationTrack && track.Name == Track)
                player.Bind(track, body.Get<LayerPlayer>());
        player.Time = 0;
        player.Play();
        foreach (var words in Says)
            Speak(words.X, words.Y).Forget();
    }

    protected override void Awake() => Ready = Enter();

    protected override void OnDestroy() => body.Alive()?.Destroy();

    async Task Speak(float start, float seconds)
    {
        await Frame.Delay(start);
        body.Alive()?.Get<DefaultFace>()?.Speak(seconds);
    }

    async Task Enter()
    {
        var isMan = Gender == ConfigEnum.Gender.Male;
        var loaded = await LoaderManager.InstantiateAsync(isMan ? Man : Woman, Transform);
        if (IsDestroyed || loaded == null)
        {
            loaded?.Destroy();
            return;
        }
        body = loaded;
        body.Transform.SetPose(Transform.Position, Transform.Rotation);
        var looks = Object.GetOrAdd<BodyPartsMap>();
        looks.SetGender(isMan ? ConfigEnum.Gender.Male : ConfigEnum.Gender.Female);
        body.IsActive = !WaitsForFilm;
        await (IsRandomAppearance ? looks.RandomChangeCommonAppearance() : looks.ApplyPartList(Parts()));
        if (!WaitsForFilm && !IsDestroyed)
            Play();
    }

    (PartType, int)[] Parts()
    {
        if (ConfigLoader.NpcMap.TryGetValue(NpcId, out var neighbour))
            return [.. neighbour.suitList.Select(static part => (ConfigLoader.AvatarPartMap[part].partType, part))];
        return ConfigLoader.AvatarPartGroupMap.TryGetValue(AvatarPartGroupId, out var group) ? [.. Draw(group)] : [];
    }

    /// <summary>Selects a random part from each list of the group.</summary>
    static IEnumerable<(PartType, int)> Draw(AvatarPartGroup group)
    {
        foreach (var (type, parts) in new[]
        {
            (PartType.NewEyeBrow, group.newEyeBrow), (PartType.NewEye, group.newEye), (PartType.NewNose, group.newNose),
            (PartType.NewMouth, group.newMouth), (PartType.NewBottom, group.newJaw), (PartType.HairStyle, group.hairStyle),
            (PartType.Top, group.top), (PartType.Bottom, group.bottom), (PartType.Shoes, group.shoes),
            (PartType.SkinColor, group.skinColor), (PartType.NewTop, group.newForehead),
        })
            if (parts is { Count: > 0 })
                yield return (type, parts[Rand.EvaluateInt(parts.Count)]);
    }
}
