namespace Vornhald.Battle.Director;

/// <summary>The short scenes that frame a battle, its music, and how much of it is seen.</summary>
sealed class Scenes(NightCourse night) : NightPart(night)
{
    const float EntranceCameraSize = 9, CameraSize = 24, LateCameraSize = 30, ZoomSeconds = 5;
    /// <summary>The stage in which only a harp or the like plays on.</summary>
    const float Lull = -1, LullSeconds = 6;
    /// <summary>Seconds from one lull to the next: a verse and its chorus are heard in a row, or only the verse where the night rises.</summary>
    const float Verse = 20, VerseAndChorus = 40;

    SoundInstance? music;
    /// <summary>The stage of the last wave.</summary>
    int waveStage;
    /// <summary>When the last lull began, or the song.</summary>
    float? lullAt;

    /// <summary>How much is seen until the late rounds of a night show more, which stays so in all later loops.</summary>
    public float UsualSize => Night.Map is ParkourMapConfig run ? run.CameraDistance : SizeOf(Night.Loops.Loop == 0 ? CameraSize : LateCameraSize);
    float SizeOf(float view) => view + Night.Drinks.Rules.AddCameraRigVirtualCameraLen;

    public void ShowMore() => Night.Camera.Zoom(SizeOf(LateCameraSize), ZoomSeconds);

    public void PlayMusic(int stage)
    {
        if (music == null && Night.Map.BgmEventReference is not "" and { } path)
            music = Services.AudioEvent.StartEvent(path, autoRelease: false);
        Services.AudioEvent.SetStage(stage);
    }

    /// <summary>
    /// The song catches its breath before the night rises, which warns of it, and between two waves now and then, or a long fight
    /// would be one wall of noise.
    /// </summary>
    public async Task PlayWave(int stage)
    {
        float played = Night.Time - (lullAt ??= Night.Time);
        bool isDue = played >= (waveStage == stage ? VerseAndChorus : Verse);
        waveStage = stage;
        if (isDue)
        {
            lullAt = Night.Time;
            Services.AudioEvent.SetStage(Lull);
            await Wait.Seconds(LullSeconds, Night.Left);
        }
        if (Night.IsRunning)
            PlayMusic(waveStage); // the next one may have come meanwhile
    }

    public void StopMusic()
    {
        music?.Stop(fadeSeconds: 2);
        music = null;
    }

    /// <summary>The hero arrives while everything waits for his first step.</summary>
    public async Task PlayEnterBattleAnimation()
    {
        Services.AudioEvent.StartEvent("event:/PlayerEffect/Battle-GameStartAni");
        PlayMusic(0); // muffled until he takes the first step
        Night.Camera.Size = SizeOf(EntranceCameraSize);
        TimeSystem.Pause();
        double end = Engine.Time.Now + Night.Screens.Patience;
        Task begun = Wait.Until(() => Services.Control.JoyStickValue != Vector2.Zero || Engine.Time.Now >= end, Night.Left);
        Night.Screens.ShowArrival(begun).Forget();
        await begun;
        World.Remove<Disabled>(Hero);
        TimeSystem.TryResume();
        Night.Camera.Zoom(UsualSize, ZoomSeconds);
    }

    /// <summary>A new level pushes the creatures away. What upgrades have changed about it is a ratio or a plain value.</summary>
    public void PlayLevelUpEffect(float radiusAddition, float damageAddition, float repelDistanceAddition, bool isSupper)
    {
        const float Radius = 3, Distance = 4, Damage = 50;
        MechanicsData rules = World.Get<MechanicsData>(Hero);
        SendShockWave(
            (radiusAddition + 1) * Upgrade(Radius, rules.UpGradeRadius, rules.UpGradeRadiusRatio),
            (repelDistanceAddition + 1) * Upgrade(Distance, rules.UpGradeRepel, rules.UpGradeRepelRatio),
            (damageAddition + 1) * Upgrade(Damage, rules.UpGradeDamage, rules.UpGradeDamageRatio));
        if (World.TryGet(Hero, out UpGradeHpRestore healing))
            World.Get<Buf<RestoreHpEvent>>(Hero).Add(new RestoreHpEvent(healing.RestoreHp));
        Services.AudioEvent.StartEvent(isSupper ? "event:/PlayerEffect/Battle-SuperImpact" : "event:/PlayerEffect/Battle-LevelUp");
    }

    static float Upgrade(float basis, float addition, bool isRatio) => isRatio ? (addition + 1) * basis : addition + basis;

    void SendShockWave(float radius, float distance, float damage)
    {
        const float Seconds = 3;
        Vector2 place = World.Get<Translation>(Hero).XY; // nothing follows a hero who has fallen
        World.Create(new Translation(place), LocalToWorld.At(place, 1), new SelfDestroy(Seconds),
            new ShockWave { Count = new IntNumeric(1), Interval = 1, Radius = radius, Distance = distance, Damage = damage, Time = 1 });
    }

    /// <summary>The hero or the boss is seen to fall.</summary>
    public Task PlayEnd(BattleResult result)
    {
        const int VictoryShower = 500;
        if (result == BattleResult.Victory)
            return PlayBossDeadAnim(VictoryShower);
        if (result != BattleResult.Defeat)
            return Task.CompletedTask;
        PlayPlayerDeadEffect();
        return PlayCharacterDeadAnim();
    }

    /// <summary>Leaves room around the fallen hero, whatever upgrades he has.</summary>
    void PlayPlayerDeadEffect()
    {
        const float Radius = 10, Distance = 10;
        Services.AudioEvent.StartEvent("event:/PlayerEffect/DeathEffect-Player");
        SendShockWave(Radius, Distance, damage: 0);
    }

    /// <summary>The hero falls where he stood, and fades while the player decides what comes next.</summary>
    async Task PlayCharacterDeadAnim()
    {
        const float FallSeconds = 0.8f, FadeSeconds = 1;
        if (!World.TryGet(Hero, out SpriteSheetAnimatorData animator) || !World.TryGet(Hero, out SpriteUv look))
            return;
        CancellationToken left = Battle.Ended;
        Night.Screens.ShowDirection(false);
        Entity body = World.Create(World.Get<Translation>(Hero), new Rotation(), new NonUniformScale(1), new LocalToWorld(), look, World.Get<SpritePivot>(Hero),
            SpriteColor.White, new SpriteMatrix(), animator, new SpriteIndex(), new SpriteSheetAnimationData(), new PlayAnim(Animations.Fall), new StandsOut());
        World.Put(body, World.TryGet(Hero, out Light light) ? light : new Light { Radius = SpriteSheetRenderSystem.HeroGlow });
        await Wait.Seconds(FallSeconds, left);
        Fade(body, FadeSeconds, left).Forget();
    }

    /// <summary>The body fades, and his light goes out with it.</summary>
    async Task Fade(Entity body, float seconds, CancellationToken left)
    {
        float radius = World.Get<Light>(body).Radius;
        for (float passed = 0; passed < seconds; passed += Engine.Time.Delta)
        {
            World.Get<SpriteColor>(body) = new SpriteColor(new Vector4(1, 1, 1, 1 - passed / seconds));
            World.Get<Light>(body).Radius = radius * (1 - passed / seconds);
            await Wait.Frame(left);
        }
        World.Destroy(body);
    }

    /// <summary>What the game has picked for the player rises above the hero.</summary>
    public void ShowFullLevelUpRewardTip(FullLevelItemConfig fullLevelItemConfig)
    {
        const float Height = 4, Rise = 1.5f, Seconds = 1.2f, Scale = 1.6f;
        World.Create(new Parent(Hero), new Translation(0, Height, Constant.FrontLayer), new Rotation(), new NonUniformScale(Scale), new LocalToWorld(),
            new IgnoreZ(), new DirectionData { Value = Vector2.UnitY }, new SpeedData(Rise), new SelfDestroy(Seconds),
            new SpriteUv(Battle.Pictures.Picture(fullLevelItemConfig.IconReference.Address)), SpriteColor.White, SpritePivot.Center, new SpriteMatrix());
    }

    /// <summary>The view rests on the fallen boss while he bursts.</summary>
    /// <param name="boss">The one to show, where several have fallen. Without it, it is the one who ends the night.</param>
    public async Task PlayBossDeadAnim(int rateOverTime, Entity boss = default)
    {
        const float Seconds = 3, ReturnSeconds = 1, HalfHead = 0.5f;
        Services.AudioEvent.StartEvent("event:/PlayerEffect/DeathEffect-Boss-Basic");
        Services.AudioEvent.StartEvent("event:/PlayerEffect/DeathEffect-Boss-Gems");
        if (boss.IsNull)
            boss = World.Query([typeof(Boss), typeof(Dead), typeof(LocalToWorld)]).First(); // another one may still fight
        if (!World.Has<LocalToWorld>(boss))
            return;
        ICenterControlComponent center = Services.CenterControlComponent;
        float size = World.TryGet(boss, out SpriteTransform body) ? body.Scale : 1;
        float height = World.TryGet(boss, out BoneData bones) ? bones.HeadPos.Y * size : 0;
        Vector2 middle = World.Get<LocalToWorld>(boss).Position + new Vector2(0, height * HalfHead);
        if (Night.IsEndless) // there the others fight on, and nobody sees him
            LockHp.Protect(World, Hero, (Seconds + ReturnSeconds) * Battle.Clock.GameSpeed * Battle.Clock.DefaultTimeSpeed);
        center.FollowPlayer = false;
        center.Position = middle;
        Night.Screens.ShowDirection(false);
        try
        {
            await Shower(middle, height, rateOverTime, Seconds, Battle.Ended);
            if (Night.IsEndless)
                await Return(center, ReturnSeconds, Battle.Ended);
        }
        finally
        {
            center.FollowPlayer = true;
            Night.Screens.ShowDirection(Night.IsRunning);
        }
    }

    /// <summary>Leads the view back to the hero. Whoever appeared meanwhile would do so in view, so nobody does before it is there.</summary>
    static async Task Return(ICenterControlComponent center, float seconds, CancellationToken left)
    {
        for (float passed = 0; passed < seconds; passed += Engine.Time.Delta)
        {
            center.Position = center.PlayerPosProp;
            await Wait.Frame(left);
        }
    }

    /// <summary>Bursts all over his body, the more the greater he was.</summary>
    async Task Shower(Vector2 middle, float size, int rate, float seconds, CancellationToken left)
    {
        const float Pause = 0.1f;
        const int RateOfOne = 100;
        for (float passed = 0; passed < seconds; passed += Pause)
        {
            for (int i = 0; i <= rate / RateOfOne; i++)
            {
                Vector2 place = middle + SpawnField.Direction(World.Random.NextFloat(360)) * World.Random.NextFloat(size / 2);
                Battle.Particles.Create(new ParticleParam((int)SpriteSheetParticleValue.Explode0), place);
            }
            await Wait.Seconds(Pause, left);
        }
    }

    /// <summary>All damage that he had taken when the player last saw him hurt.</summary>
    public float SeenHits { get; set; }

    /// <summary>The player sees and hears that the hero is hurt, wherever he looks.</summary>
    public void ShowWounds()
    {
        if (!World.TryGet(Hero, out DefenseData defense))
            return;
        if (defense.TotalHit > SeenHits)
        {
            Night.Screens.ShowHurt();
            Services.AudioEvent.StartEvent("event:/PlayerEffect/Hurt");
        }
        SeenHits = defense.TotalHit;
    }
}
