using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

// This part is for fish of other colours.
sealed partial class BellSystem
{
    const float TurnSpeed = 21, TurnEnd = MathF.PI * 1.5f, OutOfView = 0.8f, NearColumn = 1, BubbleTime = 0.3f;
    const float LeaveSpeed = MathF.PI / 3, LeaveTurn = MathF.PI / 6, ClosingShare = 0.95f;
    /// <summary>One of so many blue fish leaves the hero for a boss.</summary>
    const int BlueHunters = 3;
    static readonly ColliderShape2D smallFish = ColliderShape2D.Box(new Vector2(1.5f, 2));

    SoundInstance? underWater;
    bool isUnderWater;

    protected override void Update()
    {
        isUnderWater = false;
        base.Update();
        if (isUnderWater && underWater == null)
        {
            underWater = Battle.Get<WeaponControl>().Keep(Services.AudioEvent.StartEvent("event:/Snapshot/Bubble-Snapshot", autoRelease: false));
        }
        else if (!isUnderWater)
        {
            underWater?.Stop();
            underWater = null;
        }
    }

    /// <summary>A large fish with small ones around it, which leave it one after the other.</summary>
    [All<BellEquipment>]
    void SpawnMixed(Job j, ref BellEquipment bell, in Mixed mixed, in EquipmentData weapon, in Buf<GenerateJob> shots)
    {
        Rng rng = j.Rng();
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            bool leads = shot.CurrentCount == 0;
            if (leads)
                (bell.Column, bell.Bot) = (HeroPlace.X, rng.Chance(0.5f));
            Vector2 way = bell.Bot ? Vector2.UnitY : -Vector2.UnitY;
            if (leads)
            {
                Swim(j, weapon, shot, AtEdge(bell.Column, bell.Bot), way, new BellLogic { State = 1, Hunts = true });
                continue;
            }
            float offset = rng.NextFloat(-mixed.A, mixed.A);
            EquipmentData small = weapon;
            small.ParticleParam = weapon.SubstituteParticleParam;
            small.BulletSize.More(mixed.C - 1);
            small.ColliderShape2D = smallFish;
            Swim(j, small, shot, AtEdge(bell.Column + offset, bell.Bot), way, new BellLogic
            {
                Left = offset < 0 == bell.Bot, Time = rng.NextFloat(mixed.B * shot.MaxCount), Hunts = true,
            });
        }
    }

    [All<Mixed>]
    void Leave(ref BellLogic fish, ref DirectionData direction, in EquipmentLogicData bullet)
    {
        if (fish.State != 0 || bullet.Timer < fish.Time)
            return;
        float turn = LeaveSpeed * Dt;
        direction.Value = direction.Value.Rotate(fish.Left ? turn : -turn);
        if ((fish.Angle += turn) >= LeaveTurn)
            fish.State = 1;
    }

    /// <summary>Sends fish from both sides at the hero's height. A wide window shows how each comes out of a bubble.</summary>
    [All<BellEquipment>]
    void SpawnGreen(Job j, in Green green, in EquipmentData weapon, in Buf<GenerateJob> shots)
    {
        Rng rng = j.Rng();
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            float height = green.A * weapon.BulletSize.Value * rng.NextFloat(-1, 1);
            float side = rng.Chance(0.5f) ? -1 : 1;
            Vector2 from = HeroPlace + new Vector2(side * (View.X / 2 + OutOfView), height);
            Particles.Create(j, new CreateParticleEvent(BellDanceBubble)
            {
                Position = new Vector3(from, 0), Scale = new Vector3(weapon.BulletSize.Value), LifeTime = BubbleTime,
            });
            Swim(j, weapon, shot, from, new Vector2(-side, 0), new BellLogic { Column = HeroPlace.X, Left = side * height < 0 });
        }
    }

    /// <summary>Lets them whirl round once above or below where the hero stood, and leave straight up or down.</summary>
    [All<Green>]
    void Whirl(ref BellLogic fish, ref DirectionData direction, in LocalToWorld place)
    {
        if (fish.State == 0 && MathF.Abs(place.Position.X - fish.Column) <= NearColumn)
            fish.State = 1;
        if (fish.State != 1)
            return;
        float turn = Math.Min(TurnSpeed * Dt, TurnEnd - fish.Angle);
        direction.Value = direction.Value.Rotate(fish.Left ? turn : -turn);
        if ((fish.Angle += turn) >= TurnEnd)
            (fish.State, fish.Hunts) = (2, true);
    }

    /// <summary>A single one, however many the bell could call.</summary>
    [All<BellEquipment, Purple>]
    void SpawnPurple(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots)
    {
        if (shots.Count == 0 || shots[0].CurrentCount != 0)
            return;
        bool isBelow = j.Rng().Chance(0.5f);
        Swim(j, weapon, shots[0], AtEdge(HeroPlace.X, isBelow), isBelow ? Vector2.UnitY : -Vector2.UnitY, new BellLogic());
    }

    void Surround(in BellLogic fish, in Purple purple, in EquipmentLogicData bullet, in EquipmentData data, in LocalToWorld place)
    {
        float radius = purple.A * data.BulletSize.Value;
        if (bullet.Timer / data.BulletDuration.Value < ClosingShare && Vector2.DistanceSquared(place.Position, HeroPlace) <= radius * radius)
            isUnderWater = true;
    }

    /// <summary>Sends fish from behind the hero, the way he goes; from around him while he stands.</summary>
    [All<BellEquipment, Blue>]
    void SpawnBlue(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots)
    {
        Rng rng = j.Rng();
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            Vector2 way = Services.Control.JoyStickValue.Direction();
            if (way == default)
                way = EcsMath.ToVector(rng.NextFloat(MathF.Tau));
            Swim(j, weapon, shot, HeroPlace - way * weapon.BulletRange.Value, way, new BellLogic { Hunts = shot.CurrentCount % BlueHunters == 0 });
        }
    }
}
