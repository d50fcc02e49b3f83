using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

/// <summary>Holds one saw in front of the hero. The next one comes some time after it has gone.</summary>
sealed partial class ChainSawSystem : WeaponSystem<ChainSawEquipment, ChainSawLogic>
{
    protected override string[] PassOrder =>
    [
        nameof(Wear), nameof(Throw), nameof(Fly), nameof(Swing), nameof(ShowArm), nameof(Wait), nameof(Spawn), nameof(Open),
        nameof(Turn), nameof(Hold),
    ];

    const float SteepestAngle = 89, StartAttack = 1, StartColdDown = 0.4f;
    /// <summary>How far from the hand the blade begins, for each unit of the saw's size.</summary>
    const float Handle = 0.35f;

    bool looksLeft;

    protected override bool Begin()
    {
        bool begins = base.Begin();
        looksLeft = World.TryGet(Hero, out SpriteUv hero) && hero.FlipX;
        return begins;
    }

    static (SpriteSheetParticleValue Off, SpriteSheetParticleValue On) LookOf(WeaponEvoType color) => color switch
    {
        WeaponEvoType.Red => (ChainSawDangerNormalOff, ChainSawDangerNormalOn),
        WeaponEvoType.Blue => (ChainSawRotaryHandLowSpeedOff, ChainSawRotaryHandLowSpeedOn),
        WeaponEvoType.Green => (ChainSawRotaryHandLowSpeedOff, ChainSawRotaryWheelHandLowSpeedOnHead),
        WeaponEvoType.Gold => (ChainSawMineHandOff, ChainSawMineHandOn),
        WeaponEvoType.Purple => (ChainSawRotarySquidOff, ChainSawRotarySquidOn),
        WeaponEvoType.Mixed => (ChainSawEnormityOff, ChainSawEnormityOn),
        _ => (ChainSawBasicOff, ChainSawBasicOn),
    };

    void Wait(Job j, ref ChainSawEquipment equipment, ref EquipmentData weapon)
    {
        if (equipment.Saw.IsNull || j.Exists(equipment.Saw))
            return;
        equipment.Saw = default;
        weapon.Timer = weapon.Pause;
    }

    void Spawn(Job j, ref ChainSawEquipment equipment, ref EquipmentData weapon, in Buf<GenerateJob> shots)
    {
        if (shots.Count == 0 || !equipment.Saw.IsNull)
            return;
        Entity saw = SpawnBullet(j, weapon, shots[0], default, new ChainSawLogic
        {
            OpenTime = equipment.OpenTime, Attack = weapon.Atk.BasicValue, DamageColdDown = weapon.DamageColdDown.BasicValue,
            Turn = j.TryGet(j.Self, out CyclotronSlashEffect turn) ? turn : default,
            RotateOffsetY = MathF.Tan(Math.Min(equipment.RotateAngle, SteepestAngle) * Constant.Degree), LastFlipX = looksLeft, Reach = ShortArm,
        }, parent: j.Self);
        EquipmentData start = weapon;
        start.Atk.More(weapon.BulletCount.Value - 1); // one that would be several hits as hard
        start.Atk.BasicValue = StartAttack;
        start.DamageColdDown.BasicValue = StartColdDown;
        j.Set(saw, start);
        j.Set(saw, Lasting(LookOf(ColorOf(j)).Off));
        j.Put(saw, new DirectionData { Value = Ahead(0) });
        j.Put(saw, new SpeedData());
        if (j.Has<Green>(j.Self))
            j.Add<Buf<ChainLink>>(saw);
        Announce(j, saw, shots[0]);
        equipment.Saw = saw;
        weapon.Timer = float.MaxValue; // until this one has gone
    }

    Vector2 Ahead(float up) => new(looksLeft ? -1 : 1, up);

    [None<DisableLogic>]
    void Open(Job j, ref ChainSawLogic saw, ref EquipmentData data, ref SpriteSheetParticleData look, in EquipmentLogicData bullet)
    {
        if (saw.State != SawStage.Opening)
            return;
        if (bullet.Timer >= saw.OpenTime)
        {
            Start(ref saw, ref data);
            look = Lasting(LookOf(ColorOf(j)).On);
            return;
        }
        float progress = bullet.Timer / saw.OpenTime;
        data.Atk.BasicValue += (saw.Attack / 2 - data.Atk.BasicValue) * progress;
        data.DamageColdDown.BasicValue += (saw.DamageColdDown / 2 - data.DamageColdDown.BasicValue) * progress;
    }

    static void Start(ref ChainSawLogic saw, ref EquipmentData data)
    {
        saw.State = SawStage.Open;
        data.Atk.BasicValue = saw.Attack;
        data.DamageColdDown.BasicValue = saw.DamageColdDown;
    }

    /// <summary>Gives the saw in his hand at once what the weapon gains by a turn of the hero, and only as long.</summary>
    [None<DisableLogic>]
    void Turn(Job j, ref ChainSawLogic saw, ref EquipmentData data, ref NonUniformScale scale, in EquipmentLogicData bullet)
    {
        j.TryGet(bullet.EquipmentEntity, out CyclotronSlashEffect turn);
        if (turn.SizeAddition == saw.Turn.SizeAddition && turn.DamageAddition == saw.Turn.DamageAddition)
            return;
        float before = data.BulletSize.Value;
        data.BulletSize.NoMore(saw.Turn.SizeAddition);
        data.BulletSize.More(turn.SizeAddition);
        data.Atk.NoMore(saw.Turn.DamageAddition);
        data.Atk.More(turn.DamageAddition);
        scale = new NonUniformScale(scale.X * data.BulletSize.Value / before, scale.Y * data.BulletSize.Value / before);
        saw.Turn = turn;
    }

    /// <summary>
    /// Points the saw to where the hero looks. A larger one begins no farther from him, or it would reach over whoever stands close.
    /// </summary>
    [None<Green, Buffs.Track, ChainSawPurpleStickTag, DisableLogic>]
    void Hold(in ChainSawLogic saw, ref DirectionData direction, ref Rotation rotation, ref NonUniformScale scale, ref Translation position,
        in EquipmentData data)
    {
        if (saw.State > SawStage.Open)
            return;
        direction.Value = Ahead(saw.RotateOffsetY);
        rotation = new Rotation(direction.Value.Angle());
        scale.X = MathF.CopySign(scale.X, direction.Value.X);
        position.XY = data.EmissionPosOffset - direction.Value.Direction() * (Handle * (data.BulletSize.Value - data.BulletSize.BasicValue));
    }
}
