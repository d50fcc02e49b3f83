namespace Vornhald.UI;

/// <summary>A pet that a reward brings: who that is, and what it can do from the start.</summary>
public sealed class ShowPetDetailUIForm : BaseUIForm<PetRewardConfig>
{
    [At("bg")] Button m_BgButton;
    Button m_OkButton;
    Figure m_PetUiFigure;
    RichText m_PetNameRichText;
    RichText m_PetDescRichText;
    RichText m_SkillNameRichText;
    RichText m_SkillDescRichText;
    RichText m_WayRichText;

    protected override FormMotion Motion => new() { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_BgButton.Do(Close);
        m_OkButton.Do(Close);
        PetRewardConfig reward = Given;
        if (Content.Pets.Find(reward.PetGuid) is not { } pet)
            return;
        m_PetUiFigure.Show(pet.PictureReference + "@4");
        m_PetNameRichText.Text = Text(pet.Name);
        m_PetDescRichText.Text = Text(pet.Desc);
        m_SkillNameRichText.Text = Text(pet.SkillName);
        m_SkillDescRichText.Text = PetSkill.Tell(pet, 1);
        m_WayRichText.Text = Text(pet.GetWay);
    }
}
