/*
 * Gives the player's death to the data layer as an update and takes five pictures: four while he
 * is dead, and one 0.4 s after an update whose status no longer says so.
 */
using PicturesTests.Walking;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The camera after the player was killed: first his body, then the killer from there, from near and from above.</summary>
public class Murderer : GroundPicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        DataManager.EnterScene(new EnterSceneRes { EntityId = 1, SelfInfo = new PlayerDataUpdate { EntityId = 1 } });
        var killer = new SceneObject("killer");
        killer.Transform.Position = new Vector3(-7, 0, 9);
        killer.Transform.LookAt(Vector3.Zero);
        // The killer's scene object has no shape, so this box stands in his place; its middle at
        // 0.9 m puts its foot on the ground.
        TestGround.Box(new Vector3(-7, 0.9f, 9), new Vector3(0.5f, 1.8f, 0.3f), 0xB03030);
        EventManager.SendEvent(EntityEvents.SetMurderer, killer.Transform);
        var moments = new List<Picture>();
        DataManager.Player_Update(new PlayerDataUpdate { EntityId = 1, Status = new() { IsDead = true } });
        // The waits add up: pictures come 0.6, 1.8, 2.8 and 4.4 s after the death.
        Wait(0.6, 1.2, 1, 1.6);
        DataManager.Player_Update(new PlayerDataUpdate { EntityId = 1, Status = new() });
        Wait(0.4);
        return Sheet.Of(moments, 5);

        void Wait(params double[] seconds)
        {
            foreach (var moment in seconds)
            {
                TestGround.Hold("W", moment, static () => { });
                moments.Add(Graphics.Read().Resized(320, 180));
            }
        }
    }
}
