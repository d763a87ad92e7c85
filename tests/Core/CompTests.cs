/*
 * Tests the components of an owner and the pooled data records that signal their changes. The
 * nested parts add their name to one static list when they are updated, and their name with a
 * minus when they are cleared, so the tests can compare the order of calls.
 */
namespace CoreTests;

public class CompTests
{
    static readonly List<string> calls = [];
    readonly Walker owner = new();

    /// <summary>
    /// xUnit makes a new instance for each test, but the list is static and would keep the calls of
    /// the test before.
    /// </summary>
    public CompTests() => calls.Clear();

    [Fact]
    public void An_owner_has_one_component_of_each_inheritance_line()
    {
        var gun = owner.AddComp<Gun>()!;
        Assert.Null(owner.AddComp<Weapon>());
        Assert.Null(owner.AddComp<Weapon>(typeof(string)));
        Assert.Same(gun, owner.GetComp<Weapon>());
        Assert.Null(owner.GetComp<Rifle>());
        // HasComp and GetComp differ here: the Gun occupies the line that Rifle belongs to, so
        // HasComp is true, while GetComp needs an object that really is a Rifle.
        Assert.True(owner.HasComp<Rifle>());

        // Removing by the base type takes the Gun away and frees the whole line, so that a Rifle
        // can be added below.
        owner.RemoveComp<Weapon>();
        Assert.Null(owner.GetComp<Weapon>());
        Assert.True(gun.IsDisposed && gun.Owner == null);
        Assert.NotNull(owner.GetOrAddComp<Rifle>());
    }

    [Fact]
    public void Components_can_be_added_and_removed_during_an_update()
    {
        // In the first update Gun removes Leg before its turn, so Leg is cleared and not updated.
        // In the second one Leg adds Hand, which is not updated in that same round.
        owner.AddComp<Gun>()!.OnTick = () => owner.RemoveComp<Leg>();
        owner.AddComp<Leg>();
        owner.Comps!.Updates(0.1f);
        owner.AddComp<Leg>()!.OnTick = () => owner.GetOrAddComp<Hand>();
        owner.GetComp<Gun>()!.OnTick = null;
        owner.Comps.Updates(0.1f);
        Assert.Equal(["Gun", "-Leg", "Gun", "Leg"], calls);
        calls.Clear();
        // Disposal clears the components in reverse order of adding, and a later update finds
        // nothing to call.
        owner.Comps.Dispose();
        owner.Comps.Updates(0.1f);
        Assert.Equal(["-Hand", "-Leg", "-Gun"], calls);
    }

    [Fact]
    public void Distant_owners_are_updated_every_third_frame()
    {
        // Level 2 means one update in three frames, so 30 frames give 10 calls.
        owner.DistanceLevel = 2;
        owner.AddComp<Eyes>();
        Time.UnscaledNow += 1;
        for (var frame = 0; frame < 30; frame++)
        {
            Time.Frame++;
            owner.Comps!.Updates(0.1f);
        }
        Assert.Equal(10, calls.Count);
    }

    [Fact]
    public void Records_report_real_changes_to_parent_and_self_and_are_reused_empty()
    {
        var parent = IData.Create<Purse>();
        var purse = IData.Create<Purse>();
        purse.Attach(parent);
        parent.Listen(DataSignalType.RoleExpUpdate, (int n) => calls.Add($"parent {n}"));
        purse.Listen(DataSignalType.RoleExpUpdate, (int n) => calls.Add($"purse {n}"));
        purse.Set(5);
        // Setting the same value again is no change and sends no signal.
        purse.Set(5);
        Assert.Equal(["parent 5", "purse 5"], calls);
        purse.Dispose();
        // The second Dispose must not put the record into the pool again, or the next two calls of
        // Create would return the same object.
        purse.Dispose();
        var again = IData.Create<Purse>();
        Assert.Same(purse, again);
        Assert.NotSame(again, IData.Create<Purse>());
        // The reused record has lost its parent and its listeners, so this real change adds no
        // call to the two from before.
        again.Set(5);
        Assert.Equal(2, calls.Count);
    }

    sealed class Walker : ICompOwner
    {
        public CompCollection? Comps { get; } = CompCollection.Create();

        public int DistanceLevel { get; set; }
    }

    abstract class Part : Comp, IUpdate
    {
        public Action? OnTick;

        public void OnUpdate(float dt)
        {
            calls.Add(GetType().Name);
            OnTick?.Invoke();
        }

        protected override void OnClear() => calls.Add($"-{GetType().Name}");
    }

    /// <summary>
    /// Weapon, Gun and Rifle form one line and exclude each other. Leg and Hand share only the
    /// abstract Part with them and can exist beside them.
    /// </summary>
    class Weapon : Part;

    class Gun : Weapon;

    sealed class Rifle : Gun;

    sealed class Leg : Part;

    sealed class Hand : Part;

    sealed class Eyes : Comp, IUpdateByRate
    {
        public void OnUpdateByRate(float dt) => calls.Add("look");

        protected override void OnClear() { }
    }

    sealed class Purse : IData
    {
        int money;

        public void Set(int value) => CmpData(ref money, value, value, DataSignalType.RoleExpUpdate);

        /// <summary>
        /// Without this reset, Set(5) on the reused record would be no change, and its silence
        /// would prove nothing about the listeners.
        /// </summary>
        protected override void OnDispose() => money = 0;
    }
}
