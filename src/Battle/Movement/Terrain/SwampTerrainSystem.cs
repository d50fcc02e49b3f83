namespace Vornhald.Battle.Movement;

/// <summary>Swamps slow the hero, and the deep ones swallow him when he stands still.</summary>
sealed class SwampTerrainSystem : CombatSystem
{
    const float SlowTime = 1.2f, Slower = -0.2f, ShallowSpeed = 4, DeepSpeed = 3;
    const float StillTime = 1, OutTime = 0.2f, Grace = 0.25f, SinkTime = 2;

    protected override bool Begin() => base.Begin() && !World.Has<SwampDwellers>(Hero) && !World.Has<Disabled>(Hero);

    [None<Dead, Destroy>]
    void Slow(Job j, in SwampTerrain swamp, in TerrainData terrain, in LocalToWorld place)
    {
        Vector2 away = Vector2.Abs(place.Position - HeroPos);
        if (away.X >= terrain.Radius || away.Y >= terrain.Radius)
            return;
        bool isDeep = swamp.IsDeep == Bool.True;
        j.Give(Hero, new SpeedChange { Time = SlowTime, FixValue = new(Slower, 0), MinSpeed = isDeep ? DeepSpeed : ShallowSpeed });
        if (!isDeep)
        {
            if (j.Has<InDeepSwamp>(Hero))
                j.Remove<InDeepSwamp>(Hero);
            return;
        }
        j.Put(Hero, new InDeepSwamp());
        if (!j.Has<DeepIntoSwamp>(Hero) && j.TryGet(Hero, out MoveData move) && move.StopTime > StillTime)
            j.Add<DeepIntoSwamp>(Hero);
    }

    void Leave(Job j, ref InDeepSwamp ground)
    {
        if ((ground.Timer += Dt) > OutTime)
            j.Remove<InDeepSwamp>(j.Self);
    }

    /// <summary>Moving gets him out as fast as he sank. Whoever is protected or has won sinks no deeper, and nor does whoever can't move.</summary>
    [None<Dead, Destroy>]
    void Sink(Job j, ref DeepIntoSwamp sinking, in MoveData move)
    {
        bool isFree = false;
        if (move.StopTime == 0 || !j.Has<InDeepSwamp>(j.Self))
        {
            sinking.FallBackIntoColdDownTimer = Grace;
            sinking.DeepIntoTimer -= Dt;
            isFree = sinking.DeepIntoTimer <= 0;
        }
        else if (sinking.FallBackIntoColdDownTimer >= 0)
        {
            sinking.FallBackIntoColdDownTimer -= Dt;
        }
        else if (!j.Has<LockHp>(j.Self) && !Battle.IsDecided && !Battle.IsHeroHeld() && (sinking.DeepIntoTimer += Dt) >= SinkTime)
        {
            SelfAssembly.FallOrDie(j, j.Self);
            isFree = true;
        }
        if (sinking.Particle.IsNull)
        {
            sinking.Particle = Particles.Create(j, SpriteSheetParticleValue.DeepIntoSwampStart, Vector2.Zero, j.Self);
            j.Add<Buf<ParticleSequence>>(sinking.Particle);
            j.Append(sinking.Particle, new ParticleSequence(SpriteSheetParticleValue.DeepIntoSwampLoop, MathUtility.Infinity));
        }
        else if (isFree)
        {
            j.Remove<DeepIntoSwamp>(j.Self);
            j.Add<Destroy>(sinking.Particle);
            Particles.Create(j, SpriteSheetParticleValue.DeepIntoSwampEnd, Vector2.Zero, j.Self);
        }
    }
}
