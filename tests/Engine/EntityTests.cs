/*
 * Tests an entity world: its queries, its storage, copies of linked groups, commands recorded by
 * jobs, and the order of systems. The first tests work directly on a fresh world and compare it
 * with expected values, in one case with a dictionary kept alongside through 20,000 random steps.
 * The last one builds a world from the systems nested below, which all write to the log of Worker,
 * so that a single line of words shows what ran and when. The small structs at the end are the
 * components that the tests attach.
 */
using System.Numerics;
using Engine.Entities;

namespace EngineTests;

public class EntityTests
{
    readonly EntityWorld world = new();

    /// <summary>
    /// All wants a component that is on, and Present accepts it on or off. None accepts it off or
    /// absent, Absent only absent, and Disabled only off.
    /// </summary>
    [Theory]
    // Each entity is written as two characters, for its components A and B: absent (-), off (0) or on (1). The second text lists the
    // entities that the query finds.
    [InlineData("All A", "10 11 1-")]
    [InlineData("All A B", "11")]
    [InlineData("Any A", "10 11 1-")]
    [InlineData("Any A B", "-1 01 10 11 1-")]
    [InlineData("None A", "-- -0 -1 0- 00 01")]
    [InlineData("None A B", "-- -0 0- 00")]
    [InlineData("Present A", "0- 00 01 1- 10 11")]
    [InlineData("Absent A", "-- -0 -1")]
    [InlineData("Disabled A", "0- 00 01")]
    [InlineData("All A, None B", "1- 10")]
    [InlineData("Any A B, Disabled B", "10")]
    public void A_query_finds_the_entities_that_match_its_terms(string terms, string found)
    {
        foreach (var a in "-01")
            foreach (var b in "-01")
            {
                var entity = world.Create();
                world.Add(entity, new Name { Text = $"{a}{b}" });
                Give<A>(entity, a);
                Give<B>(entity, b);
            }
        // Name is on each entity, so this term excludes nothing but lets the rows below read it.
        var query = world.Query().Present<Name>();
        // "Any A B" becomes two calls, Any<A> and Any<B>, which together must mean A or B. The
        // calls change the query itself, so their results are dropped.
        foreach (var term in terms.Split(", "))
            foreach (var type in term.Split(' ')[1..])
                _ = (term.Split(' ')[0], type) switch
                {
                    ("All", "A") => query.All<A>(),
                    ("All", "B") => query.All<B>(),
                    ("Any", "A") => query.Any<A>(),
                    ("Any", "B") => query.Any<B>(),
                    ("None", "A") => query.None<A>(),
                    ("None", "B") => query.None<B>(),
                    ("Present", _) => query.Present<A>(),
                    ("Absent", _) => query.Absent<A>(),
                    ("Disabled", "A") => query.Disabled<A>(),
                    _ => query.Disabled<B>(),
                };

        var names = new List<string>();
        foreach (var rows in query)
            foreach (var i in rows)
                names.Add(rows.Read<Name>()[i].Text);

        // Ordinal, because a comparison by culture may ignore the hyphen and leave the order of
        // "-1" and "1-" open.
        Assert.Equal(found.Split(' ').Order(StringComparer.Ordinal), names.Order(StringComparer.Ordinal));
        // The count has to respect switched-off components just as the loop does.
        Assert.Equal(names.Count, query.Count);

        void Give<T>(Entity entity, char state) where T : struct, IEnableable
        {
            if (state == '-')
                return;
            world.Add<T>(entity);
            world.Switch<T>(entity, state == '1');
        }
    }

    [Fact]
    public void Entities_keep_their_components_while_others_are_added_and_removed()
    {
        // The fixed seed repeats the same steps in each run, so a failure can be reproduced.
        var random = new Random(3);
        var expected = new Dictionary<Entity, (int Number, bool IsOn, int Zone, int Listed)>();
        var gone = new List<Entity>();
        for (var round = 0; round < 20_000; round++)
        {
            // Picks among the first 50 keys, because ElementAt has to walk the dictionary. Without
            // entities it is none, and the cases that need one are skipped.
            var some = expected.Count == 0 ? default : expected.Keys.ElementAt(random.Next(Math.Min(expected.Count, 50)));
            switch (random.Next(9))
            {
                case 0 or 1 or 2:
                    var entity = world.Create();
                    world.Add(entity, new Number { Value = round });
                    world.Add<A>(entity);
                    world.Add(entity, new Zone { Id = round % 3 });
                    world.Add<Buffer<int>>(entity);
                    world.Write<Buffer<int>>(entity).Add(round);
                    expected[entity] = (round, true, round % 3, round);
                    break;
                case 3 when !some.IsNone:
                    world.Destroy(some);
                    expected.Remove(some);
                    gone.Add(some);
                    break;
                case 4 when !some.IsNone:
                    // B may already be there, and below it may be absent; both must be harmless.
                    // It isn't in the expected values, since it must not affect the others.
                    world.Add<B>(some);
                    break;
                case 5 when !some.IsNone:
                    world.Remove<B>(some);
                    break;
                case 6 when !some.IsNone:
                    world.Switch<A>(some, !expected[some].IsOn);
                    expected[some] = expected[some] with { IsOn = !expected[some].IsOn };
                    break;
                case 7 when !some.IsNone:
                    // The entity already has a Zone, so adding it again must replace the value.
                    world.Add(some, new Zone { Id = round % 3 });
                    expected[some] = expected[some] with { Zone = round % 3 };
                    break;
                case 8 when !some.IsNone:
                    expected[world.Instantiate(some)] = expected[some];
                    break;
            }
        }

        Assert.All(expected, pair => Assert.Equal(pair.Value, (world.Read<Number>(pair.Key).Value, world.IsOn<A>(pair.Key),
            world.Shared<Zone>(pair.Key).Id, world.Read<Buffer<int>>(pair.Key)[0])));
        // Destroyed entities must stay unknown, even after thousands of later creations.
        Assert.DoesNotContain(gone, world.Exists);
        Assert.Equal(expected.Count, world.Count);
        for (var zone = 0; zone < 3; zone++)
            Assert.Equal(expected.Values.Count(value => value.Zone == zone), world.Query().Shared(new Zone { Id = zone }).Count);
    }

    [Fact]
    public void A_linked_group_is_copied_and_destroyed_as_one()
    {
        var (car, wheel, stranger) = (world.Create(), world.Create(), world.Create());
        world.Add<Buffer<LinkedEntity>>(car);
        // The buffer names only the wheel, and the car itself is still copied and destroyed along
        // with it.
        world.Write<Buffer<LinkedEntity>>(car).Add(new(wheel));
        world.Add(car, new Link { Other = wheel });
        world.Add(wheel, new Link { Other = car });
        world.Add(stranger, new Link { Other = car });
        world.Add<TemplateTag>(car);
        world.Add<TemplateTag>(wheel);

        var copy = world.Instantiate(car);
        var copiedWheel = world.Read<Link>(copy).Other;

        Assert.NotEqual(wheel, copiedWheel);
        // The copies must refer to each other, not to the originals.
        Assert.Equal(copy, world.Read<Link>(copiedWheel).Other);
        Assert.Equal(wheel, world.Read<Link>(car).Other);
        // Five entities have a Link by now. The two templates aren't found, which leaves the
        // stranger, the copy and its wheel.
        Assert.Equal(3, world.Query().All<Link>().Count);
        world.Destroy(copy);
        Assert.False(world.Exists(copiedWheel));
        Assert.True(world.Exists(wheel));
    }

    [Fact]
    public void Cleanup_components_outlive_their_entity()
    {
        var entity = world.Create();
        world.Add(entity, new Number { Value = 1 });
        world.Add<Remains>(entity);
        world.Destroy(entity);
        // Destroying takes the ordinary components but keeps the entity as long as a cleanup
        // component is on it.
        Assert.Equal((true, false), (world.Has<Remains>(entity), world.Has<Number>(entity)));
        world.Remove<Remains>(entity);
        Assert.False(world.Exists(entity));

        var living = world.Create();
        world.Add<Remains>(living);
        world.Remove<Remains>(living);
        // Losing its last component doesn't end an entity that was never destroyed.
        Assert.True(world.Exists(living));
    }

    /// <summary>Jobs on eight threads create, change and destroy entities. The result is the same as on one thread.</summary>
    [Fact]
    public void Commands_of_many_threads_give_the_same_result_as_one_thread()
    {
        // The lists are compared in order and with their entities, so the playback must not depend
        // on which thread recorded a command first.
        Assert.Equal(Live(usesWorkers: false), Live(usesWorkers: true));

        static List<(Entity, int, Entity)> Live(bool usesWorkers)
        {
            var world = new EntityWorld { UsesWorkers = usesWorkers };
            var all = world.Query().All<Number>();
            for (var i = 0; i < 1000; i++)
                world.Add(world.Create(), new Number { Value = i });
            var commands = new CommandBuffer(world);
            for (var round = 0; round < 100; round++)
            {
                world.Parallel(all, new Breed { Commands = commands, Round = round });
                // The jobs only record; the world changes here, when no rows are being read.
                commands.Playback();
            }
            var result = new List<(Entity, int, Entity)>();
            foreach (var rows in all)
                foreach (var i in rows)
                    result.Add((rows.Entities[i], rows.Read<Number>()[i].Value, rows.Has<Link>() ? rows.Read<Link>()[i].Other : default));
            return result;
        }
    }

    [Fact]
    public void Entities_cannot_be_created_while_rows_are_read()
    {
        world.Add<Number>(world.Create());
        foreach (var rows in world.Query().All<Number>())
            foreach (var i in rows)
                Assert.Throws<InvalidOperationException>(() => world.Create());
        // Works again once the loop has ended, so the ban lasts only as long as the reading.
        world.Create();
    }

    [Fact]
    public void A_component_with_entity_references_must_remap_them() =>
        Assert.Throws<InvalidOperationException>(() =>
        {
            try
            {
                world.Add<Forgetful>(world.Create());
            }
            catch (TypeInitializationException exception)
            {
                // The check runs in a static initializer, whose errors the runtime wraps. The
                // innermost exception is the one to test.
                throw exception.GetBaseException();
            }
        });

    [Fact]
    public void Systems_run_in_order_and_only_if_their_query_finds_entities()
    {
        var living = new EntityWorld(typeof(EntityTests).Assembly);
        var log = living.System<Worker>().Log;
        // Late isn't found by itself because it is Manual. Adding it twice must run it once per
        // update, as the log shows.
        living.AddSystem<Late, Root>();
        living.AddSystem<Late, Root>();

        living.Update<Root>();
        // No entity has a Number yet, so Worker doesn't run; Aide requires nothing and does.
        Assert.Equal("Aide Zealot Late", Read());
        var entity = living.Create();
        living.Add<Number>(entity);
        living.Update<Root>();
        Assert.Equal("Aide start Worker changed Zealot Late", Read());
        living.Update<Root>();
        Assert.Equal("Aide Worker Zealot Late", Read());
        // Written while Worker is about to be paused. The change must still be reported when it
        // runs again.
        living.Write<Number>(entity).Value = 2;
        living.System<Inner>().Enabled = false;
        living.Update<Root>();
        // Disabling the group stops Worker and also silences Aide.
        Assert.Equal("stop Zealot Late", Read());
        living.System<Inner>().Enabled = true;
        living.Update<Root>();
        Assert.Equal("Aide start Worker changed Zealot Late", Read());
        living.System<Worker>().Doomed = entity;
        living.Update<Root>();
        living.Update<Root>();
        // Two updates in one text: in the first the entity lives until the end of the frame, and
        // in the second Worker no longer finds it.
        Assert.Equal("Aide Worker Zealot Late Aide stop Zealot Late", Read());

        string Read()
        {
            var text = string.Join(' ', log);
            log.Clear();
            return text;
        }
    }

    struct A : IEnableable;

    struct B : IEnableable;

    struct Name : IComponent { public string Text; }

    struct Number : IComponent { public int Value; }

    struct Zone : IShared { public int Id; }

    struct Remains : ICleanup;

    /// <summary>
    /// Holds an entity but doesn't implement IRemap, so the world must refuse it.
    /// </summary>
    struct Forgetful(Entity other) : IComponent { public Entity Other = other; }

    struct Link : IComponent, IRemap
    {
        public Entity Other;

        /// <summary>
        /// In a copied car, the reference to the wheel becomes one to the copied wheel.
        /// </summary>
        public void Remap(EntityMap map) => Other = map[Other];
    }

    struct Breed : IJob
    {
        public CommandBuffer Commands;
        public int Round;

        public readonly void Execute(in Rows rows)
        {
            var numbers = rows.Write<Number>();
            foreach (var i in rows)
            {
                // The value decides the entity's fate, without regard to threads. In round 0, 1
                // becomes 31, which leaves 1 when divided by 6 and breeds; 7 becomes 217, which is
                // destroyed and bred at once, so playback meets commands for an entity that is
                // already gone.
                numbers[i].Value = numbers[i].Value * 31 + Round;
                if (numbers[i].Value % 7 == 0)
                    Commands.Destroy(rows.Entities[i]);
                if (numbers[i].Value % 6 != 1)
                    continue;
                // The copy can't exist before Playback, so child is only used in further commands
                // of the same buffer.
                var child = Commands.Instantiate(rows.Entities[i]);
                Commands.Add(rows.Entities[i], new Link { Other = child });
            }
        }
    }

    public sealed class Root : SystemGroup;

    /// <summary>
    /// Placed first, so Aide and Worker run before Zealot and Late.
    /// </summary>
    [UpdateIn<Root>(Place.First)]
    public sealed class Inner : SystemGroup;

    public abstract class Logging : GameSystem
    {
        /// <summary>
        /// All systems share the list of Worker, which is what keeps their entries in the order of
        /// execution.
        /// </summary>
        public List<string> Log => World.System<Worker>().Lines;

        protected override void OnUpdate() => Log.Add(GetType().Name);
    }

    [UpdateIn<Inner>]
    public sealed class Worker : Logging
    {
        Query changed = null!;

        public List<string> Lines { get; } = [];

        public Entity Doomed { get; set; }

        protected override void OnCreate()
        {
            Require(Query().All<Number>());
            // Not required, so Worker also runs when no Number has changed.
            changed = Query().Changed<Number>();
        }

        protected override void OnStartRunning() => Lines.Add("start");

        protected override void OnStopRunning() => Lines.Add("stop");

        protected override void OnUpdate()
        {
            // Logs the name first, so "Worker" comes before "changed".
            base.OnUpdate();
            foreach (var _ in changed)
                Lines.Add("changed");
            // Recorded now and carried out by EndOfFrame. Until a test sets Doomed it is none, and
            // destroying none must do nothing.
            Commands<EndOfFrame>().Destroy(Doomed);
        }
    }

    /// <summary>
    /// Declared after Worker but must run before it, so the attribute decides and not the order in
    /// the source.
    /// </summary>
    [UpdateIn<Inner>, Before<Worker>]
    public sealed class Aide : Logging;

    /// <summary>
    /// Names Late although that system is absent when the world is built; the order must hold once
    /// it is added.
    /// </summary>
    [UpdateIn<Root>, Before<Late>]
    public sealed class Zealot : Logging;

    [UpdateIn<Root>, Manual]
    public sealed class Late : Logging;

    /// <summary>
    /// Last in Root, so recorded commands take effect after Late has run.
    /// </summary>
    [UpdateIn<Root>(Place.Last)]
    public sealed class EndOfFrame : CommandPoint;
}
