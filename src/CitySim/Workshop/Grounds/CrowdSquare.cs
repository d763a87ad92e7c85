/*
 * Keeps a grid of entities and animates them on the spot. Resize creates or destroys entities
 * until the list has the requested length, and Update advances their animation states without
 * touching their transforms. Settings are read at each call, so a new AnimationType applies at the
 * next Update, while layout and skin settings affect only people added later.
 */
using CitySim.Crowd;
using CitySim.Crowd.Bodies;

namespace CitySim.Workshop.Grounds;

/// <summary>Test scene: a given number of people in rows, who move on the spot.</summary>
public sealed class CrowdSquare(EntityWorld world, CrowdSquareSettings settings)
{
    const float WalkingSpeed = 1.4f, RunningSpeed = 3;

    /// <summary>
    /// Matches by components, not by membership in the list; entities with a StateComponent are
    /// left out.
    /// </summary>
    readonly Query moving = world.Query().All<PedestrianSkinComponent, AnimationStateComponent, GPUSkinTag>().None<StateComponent>();
    readonly List<Entity> people = [];

    public int Count => people.Count;

    /// <summary>Adds or removes people at the end of the last row.</summary>
    public void Resize(int count)
    {
        for (; people.Count > count; people.RemoveAt(people.Count - 1))
            world.Destroy(people[^1]);
        var catalogue = world.Config<CrowdCatalogue>();
        while (people.Count < count)
        {
            // The list length is the next free place: with 30 per row, index 31 gives row 1,
            // column 1, so x is -13.5 and z is 1 at offset 1.
            var (row, column) = Math.DivRem(people.Count, settings.ObjectInRowCount);
            var person = world.Create();
            world.Add(person, new LocalTransform(new Vector3(column - (settings.ObjectInRowCount - 1) / 2f, 0, row) * settings.SpawnOffset,
                Quaternion.CreateFromYawPitchRoll(MathF.PI, 0, 0)));
            world.Add(person, settings.RandomizeSkin ? catalogue.Draw(world.Random) : default);
            world.Add(person, new AnimationStateComponent { Share = world.Random.NextSingle(), Change = 1 });
            world.Add<GPUSkinTag>(person);
            people.Add(person);
        }
    }

    /// <summary>Updates all movements. Call it once per frame.</summary>
    public void Update()
    {
        var (move, speed) = settings.AnimationType switch
        {
            CrowdMotion.Walking => (CrowdMove.Walk, WalkingSpeed),
            CrowdMotion.Running => (CrowdMove.Run, RunningSpeed),
            _ => (CrowdMove.Stand, 0f),
        };
        // Without poses nothing advances in this frame; the next call tries again.
        if (world.System<PedestrianMovementSystem>().Poses is not { } poses)
            return;
        foreach (var rows in moving)
        {
            var skins = rows.Read<PedestrianSkinComponent>();
            var animations = rows.Write<AnimationStateComponent>();
            foreach (var i in rows)
                poses.Advance(ref animations[i], skins[i].Figure, move, speed, Time.Delta);
        }
    }
}
