namespace Veyra.World.Combat;

/// <summary>A cloud of smoke in which people cough.</summary>
public sealed class ChokingSmoke : Behaviour
{
    /// <summary>Seconds between two coughs of a person.</summary>
    const float Pause = 2.6f;

    /// <summary>Distance in metres from the middle of the cloud within which people cough.</summary>
    public float radius = 2.8f;

    float rest;

    protected override void OnEnable() => rest = Pause / 2;

    protected override void Update()
    {
        rest -= Time.Delta;
        if (rest > 0)
            return;
        rest = Pause;
        Choke(PlayerManager.Controller);
        foreach (var ped in PedManager.PedList.Values)
            Choke(ped);
        foreach (var npc in MonsterManager.MonsterMap.Values)
            Choke(npc);
    }

    void Choke(Controller? person)
    {
        if (person.Alive() is { } near && Vector3.Distance(near.Transform.Position, Transform.Position) < radius)
            AudioManager.PlayCoughSound(AudioManager.People, near.Object);
    }
}
