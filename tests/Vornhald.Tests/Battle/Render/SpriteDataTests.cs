namespace Tests.Battle;

public sealed class SpriteDataTests
{
    [Fact]
    public void Everything_that_battle_code_asks_for_has_a_picture()
    {
        using var app = new TestApp();
        SpriteData pictures = app.Finish(SpriteData.Load(app.App));
        Assert.Empty(app.Logged);

        var invisible = new List<string>();
        void Check(SpriteUvScaleData picture, string name)
        {
            if (picture.Scale.X <= 0 || picture.Scale.Y <= 0)
                invisible.Add(name);
        }
        foreach (SpriteSheetParticleValue particle in Enum.GetValues<SpriteSheetParticleValue>())
        {
            SpriteSheetParticleData start = pictures.ParticleStarts[(int)particle];
            for (int frame = 0; frame < Math.Max(1, start.MaxFrame) && particle != SpriteSheetParticleValue.None; frame++)
                Check(pictures.ParticleFrame((int)particle, frame).Picture, particle.ToString());
        }
        foreach (SpriteSheetAnimator animator in pictures.Animators)
        {
            for (int i = 0; i < animator.Animations.Count; i++)
            {
                SpriteSheetAnimation animation = animator.Animations[i];
                for (int frame = 0; frame < Math.Max(1, animation.Sprites.Length); frame++)
                    Check(pictures.Frame(SpriteData.GetAnimationsKey(animator.Id, i), frame), $"{animator.Id} {animation.AnimationName}");
            }
        }
        foreach (SpriteUvScaleData[] style in pictures.Numbers)
            Array.ForEach(style, digit => Check(digit, "digit"));
        Check(pictures.HpBar, "bar");
        Check(pictures.HpBarFill, "fill");
        Check(pictures.EnemyHpBar, "enemy bar");
        Check(pictures.EnemyHpBarFill, "enemy fill");
        Check(pictures.TempHpFill, "borrowed hit points");
        Check(pictures.CriticalTip, "critical");
        Check(pictures.HealTip, "heal");
        Check(pictures.MissTip, "miss");
        Assert.Empty(invisible);
        // Whoever shows how far something reaches makes these as large as that is wide.
        foreach (SpriteSheetParticleValue area in (SpriteSheetParticleValue[])[SpriteSheetParticleValue.ExplodeWarningRing, SpriteSheetParticleValue.ShockWave,
            SpriteSheetParticleValue.MagicBarrier, SpriteSheetParticleValue.DecelerationRing, SpriteSheetParticleValue.ShadowOfTheOldDaysSummonGhost])
            Assert.Equal((area, Vector2.One), (area, pictures.ParticleFrame((int)area, 0).Picture.Scale));
        // No weapon of the hero may cover what is about to hit him.
        Assert.All([SpriteSheetParticleValue.ExplodeWarningRing, SpriteSheetParticleValue.MonsterWarning,
            SpriteSheetParticleValue.ShadowOfTheOldDaysSummonGhost],
            warning => Assert.True(pictures.ParticleStarts[(int)warning].LayerOrder < 0, $"{warning} lies below weapons."));
        Assert.Equal(5, pictures.Numbers.Length);
        Assert.Equal("walk", pictures.Animator("battle/enemies/gloop")!.Animations[1].AnimationName);
        // Nobody takes these back, and the wave would hurt for ever.
        Assert.All([SpriteSheetParticleValue.UltrasonicDrill, SpriteSheetParticleValue.SeedParasitismFinish],
            effect => Assert.InRange(pictures.ParticleStarts[(int)effect].LifeTime, 0.1f, 1));
    }
}
