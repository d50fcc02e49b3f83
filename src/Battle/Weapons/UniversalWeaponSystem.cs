namespace Vornhald.Battle.Weapons;

/// <summary>Knows the living shots of each weapon, clears away the chains of others, and lets weapons be heard.</summary>
sealed class UniversalWeaponSystem : BattleSystem
{
    WeaponControl control = null!;
    float dt;

    protected override void OnCreate() => control = Battle.Get<WeaponControl>();

    protected override bool Begin()
    {
        dt = Clock.Delta;
        return true;
    }

    void WeaponTimeAdd(ref WeaponTime time) => time.Timer += dt;

    void CalcBulletData(Job j, ref Buf<BulletData> bullets, in Buf<NewGenerateEquipmentLogicData> made)
    {
        for (int i = bullets.Count - 1; i >= 0; i--)
        {
            if (!j.Exists(bullets[i].BulletEntity))
                bullets.RemoveSwap(i);
        }
        foreach (ref readonly NewGenerateEquipmentLogicData shot in made.Span)
            bullets.Add(new BulletData { BulletEntity = shot.Value });
    }

    void Fall(Job j, in LinkOf link)
    {
        if (!j.Exists(link.Shot))
            j.Add<Destroy>(j.Self);
    }

    [None<Destroy>]
    void CreateShootingAudioSource(ref WeaponSounds sounds, in EquipmentData weapon, in Buf<NewGenerateEquipmentLogicData> made)
    {
        sounds.ShootTimer -= dt;
        if (made.Count > 0 && sounds.ShootTimer <= 0)
        {
            Play(sounds.Config.Shoot);
            sounds.ShootTimer = sounds.Config.ShootPlayColdDown;
        }
        bool shoots = weapon.Shooting || made.Count > 0; // some fire all in one tick
        if (shoots && !sounds.HasPlayedRound)
            Play(sounds.Config.ShootBeginsInARound);
        sounds.HasPlayedRound = shoots;
    }

    /// <summary>The pools around the hero stay open, and only their bites are new.</summary>
    [None<Destroy>]
    void PlayBite(in WeaponSounds sounds, in SwampGreenData ring)
    {
        if (ring.Bites)
            Play(sounds.Config.Shoot);
    }

    [None<Destroy>]
    void SyncPlayWhenExistAudioSource(ref WeaponSounds sounds, in Buf<BulletData> bullets)
    {
        if (sounds.Config.Living == "")
            return;
        bool isHeard = Services.EnemySpawn.Start && (sounds.Config.AlwaysPlayLiving || bullets.Count > 0);
        if (isHeard && sounds.Living == null)
            sounds.Living = control.Keep(Services.AudioEvent.StartEvent(sounds.Config.Living, autoRelease: false));
        else if (!isHeard)
            sounds.Silence();
    }

    /// <summary>However many shots hit, one hit is heard at a time.</summary>
    [None<Destroy>]
    void PlayCollideAudioClip(Job j, ref WeaponSounds sounds, in Buf<BulletData> bullets)
    {
        sounds.CollideTimer -= dt;
        if (sounds.CollideTimer >= 0 || sounds.Config.Collide == "")
            return;
        foreach (BulletData bullet in bullets.Span)
        {
            if (!j.TryGet(bullet.BulletEntity, out Buf<CollisionEvent> contacts) || contacts.Count == 0)
                continue;
            Vector2 place = j.TryGet(contacts[0].Other, out LocalToWorld hit) ? hit.Position : Services.CenterControlComponent.Position;
            Services.StartEvent(sounds.Config.Collide, place);
            sounds.CollideTimer = sounds.Config.PlayColdDown;
            return;
        }
    }

    [All<Destroy>]
    void Silence(ref WeaponSounds sounds) => sounds.Silence();

    void Play(string sound)
    {
        if (sound != "")
            Services.AudioEvent.StartEvent(sound);
    }
}
