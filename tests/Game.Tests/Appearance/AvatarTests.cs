using Quenvar.Lirra.Achievements;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class AvatarTests
{
    [Fact]
    public void The_fighter_at_home_takes_up_another_weapon_without_leaving()
    {
        using var game = new TestGame().SignIn(Life.PastTutorial);
        game.World.Quality = QualityLevel.Low;
        // An arena would take longer than all the rest.
        CurrentPlayer.Data.Backgrounds.Clear();
        game.World.Create("MainMenu").Add<MainMenu>();
        game.Until(() => game.World.Find<Avatar>() is { IsReady: true }, 60);
        var avatar = game.World.Find<Avatar>()!;
        var (sword, animator) = (avatar.Fighter, avatar.Animator);
        Assert.Equal("sword", animator!.Weapon.Name);

        var menu = (MainMenuDialog)DialogManager.Instance.GetTopDialog()!;
        game.Until(() => menu.AcceptsClicks);
        menu.GetWeaponTypeToggle(WeaponType.GreatWeapon)!.Click();
        game.World.RunFrame(.02f);
        // A figure from the cache can be there within that frame; until it is, the old one stays.
        game.Until(() =>
        {
            Assert.Equal(avatar.IsReady, avatar.Fighter != sword);
            return avatar.IsReady;
        }, 60);
        game.World.RunFrame(.02f);
        Assert.Equal([avatar.Fighter!.Model], game.World.Stage!.Models);
        Assert.Equal((animator, "greatWeapon"), (avatar.Animator, animator.Weapon.Name));

        // Each return to the menu begins with the pose.
        var pose = animator.State;
        game.Until(() => animator.State != pose);
        DialogManager.Show<AchievementsDialog>();
        game.Until(() => !menu.IsActive);
        DialogManager.Instance.Back();
        game.Until(() => animator.State == pose, 5);
    }

    [Fact]
    public void A_face_eases_into_an_expression_and_an_emotion_ends_where_it_was_meant_to()
    {
        var face = new FaceController();
        face.Update(0, 0);
        Assert.Equal(0, face[FaceExpression.Happy]);
        face.SetExpressionBicubic(FaceExpression.Happy, .5f, 40);
        for (var i = 0; i < 25; i++)
            face.Update(.01f, 0);
        Assert.Equal(20, face[FaceExpression.Happy], .1f);

        face.SaveExpressions();
        face.LerpExpressionBicubicManual(FaceExpression.Hit, 80, 1, 2, isAdd: false);
        Assert.Equal((10, 40), (MathF.Round(face[FaceExpression.Happy]), face[FaceExpression.Hit]));
        face.SetExpressionManual(FaceExpression.Hit, 80, isAdd: false);
        face.Update(.01f, 0);
        Assert.Equal((0, 80), (face[FaceExpression.Happy], face[FaceExpression.Hit]));
    }
}
