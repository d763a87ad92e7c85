using Engine.Animation;
using Engine.Assets;
using Veyra.Config;

namespace PicturesTests;

/// <summary>Base of pictures of people, loaded as in the game and each frozen in one moment of a movement.</summary>
public abstract class PeoplePicture : PictureTest
{
    static AssetStore? store;
    static bool hasTables;

    protected static LayerPlayer Show(string name, Vector3 place, float turn, string clip, float moment)
    {
        store ??= AssetStore.Open("people", new ContentFolder(BuildContent()));
        var person = store.LoadNow($"People/{name}.prefab").Get<Template>()!.Instantiate();
        person.Transform.SetPose(place, Angles.ToRotation(new Vector3(0, turn, 0)));
        var player = person.Get<LayerPlayer>()!;
        var state = player.Play(new Transition { Motions =
            [new() { Clip = store.LoadNow($"People/{(name is "Mina" or "Ida" or "Eva" ? "Woman" : "Man")}/{clip}.clip").Get<Clip>()! }] });
        state.NormalizedTime = moment;
        state.Speed = 0;
        Animations.Evaluate(0);
        return player;
    }

    /// <summary>Dresses the person in parts of the tables, given by their ids.</summary>
    protected static void Dress(LayerPlayer person, bool isMan, params int[] look)
    {
        if (!hasTables)
        {
            ConfigLoader.RegLoader(static name => AssetStore.Default.Read($"Config/Data/{name}"));
            BodyParts.InitPartCfg();
            hasTables = true;
        }
        var parts = person.Object.Get<BodyPartsMap>()!;
        parts.SetGender(isMan ? ConfigEnum.Gender.Male : ConfigEnum.Gender.Female);
        parts.ApplyPartList([.. look.Select(static part => (ConfigLoader.AvatarPartMap[part].partType, part))]).Forget();
    }
}
