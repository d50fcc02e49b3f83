namespace Vornhald.Battle.Weapons;

public struct FireflyEquipment : IEquipment;
public struct FireflyLogic : IEquipmentLogic;
public sealed class FireflyLogicVariable : WeaponLogicVariable<FireflyEquipment>;

/// <summary>Lets fireflies go, which swarm out and burst on whoever they meet.</summary>
sealed class FireflySystem : WeaponSystem<FireflyEquipment, FireflyLogic>
{
    [All<FireflyEquipment>]
    void FireflySpawnLogic(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        foreach (ref readonly GenerateJob shot in shots.Span)
            Announce(j, Launch(j, weapon, shot, place.Position, new FireflyLogic()), shot);
    }
}
