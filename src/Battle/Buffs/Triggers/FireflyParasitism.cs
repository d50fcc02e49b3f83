namespace Vornhald.Battle.Buffs;

/// <summary>Fireflies rise from the enemy when he dies, the more often he was infected the more.</summary>
public struct FireflyParasitism : IBuffData
{
    /// <summary>How often he was infected.</summary>
    [Sum] public int Value;
    /// <summary>Fireflies for each time.</summary>
    [Sum] public int FireflyParasitismRatio;
    [Sum] public int FireflyParasitismMaxCount;
    [Sum] public float BulletSpeedRatio;
    [Sum] public float BulletSizeRatio;
    [Sum] public float BulletAtkRatio;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class FireflyParasitismStatEntry : BuffVariable<FireflyParasitism>
{
    protected override FireflyParasitism Add(FireflyParasitism present, FireflyParasitism added) =>
        base.Add(present, added) with { Time = MathUtility.Infinity };
}

/// <summary>A firefly that rose from a corpse, until it can't infect anybody.</summary>
public struct ParasitismBullet;

sealed class FireflyParasitismBuffSystem : BuffSystem<FireflyParasitism>
{
    static readonly ComponentType parasitism = ComponentTypes.Of(typeof(FireflyParasitism));

    Query weapons = null!;
    Entity weapon;

    protected override bool ModifyStack(ref FireflyParasitism buff)
    {
        buff.Value++;
        return true;
    }

    protected override void OnCreate() => weapons = World.Query<FireflyEquipment, EquipmentData>();

    protected override bool Begin()
    {
        weapon = weapons.First();
        return base.Begin();
    }

    [All<Dead, Enemy>]
    void Rise(Job j, in FireflyParasitism buff, in LocalToWorld place)
    {
        if (!j.TryGet(weapon, out EquipmentData firefly))
            return;
        firefly.BulletSize.More(buff.BulletSizeRatio);
        firefly.Atk.More(buff.BulletAtkRatio);
        firefly.FollowPlayerMove = false;
        Rng random = j.Rng();
        int count = Math.Min(buff.FireflyParasitismMaxCount, buff.FireflyParasitismRatio * buff.Value);
        for (int i = 0; i < count; i++)
        {
            var shot = new GenerateJob { CurrentCount = 1, IsCopy = true, CurrentAngle = random.NextFloat(MathF.Tau) };
            Entity bullet = Bullets.Launch(j, Particles, firefly, shot, place.Position, new FireflyLogic());
            j.Set(bullet, new SpeedData { BasicValue = firefly.BulletSpeed.Value * buff.BulletSpeedRatio });
            j.Add<ParasitismBullet>(bullet);
            j.Append(weapon, new NewGenerateEquipmentLogicData { Value = bullet, GenerateJob = shot });
        }
        j.Remove<FireflyParasitism>(j.Self);
    }

    /// <summary>Fireflies that rose from a corpse infect nobody, or there would be no end to them.</summary>
    [All<ParasitismBullet>, None<DisableLogic>]
    void Cure(Job j, ref Buf<AttackBuffCreatorData> buffs)
    {
        for (int i = buffs.Count - 1; i >= 0; i--)
        {
            if (buffs[i].BuffType == parasitism)
                buffs.RemoveAt(i);
        }
        j.Remove<ParasitismBullet>(j.Self);
    }
}
