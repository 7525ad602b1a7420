using Quenvar.Lirra.LootBoxes;

namespace Quenvar.Lirra.Showcase;

/// <summary>The main menu of a made-up player. The word "all" fills it: a clan's chat, all badges, the warning on the rank.</summary>
[GalleryEntry("main-menu")]
sealed class MainMenuGallery : Component, IGalleryChoice
{
    public void Choose(IReadOnlyList<string> words)
    {
        GalleryPlayer.SignIn(words.Contains("all") ? Life.InClan : Life.Rich);
        CurrentPlayer.Profile.IsOnBufferRating = words.Contains("all");
        DialogFrame.Open();
        DialogManager.Show<MainMenuDialog>();
        if (words.Contains("all"))
            DialogManager.Instance.DialogOpened += Fill;
    }

    static void Fill(BaseDialog dialog)
    {
        foreach (var place in MenuButton.Places(dialog.Object))
            place.Visible = true;
        dialog.Object.GetInChildren<CharacterButton>()?.Open();
        foreach (var (number, badge) in dialog.Object.GetAllInChildren<Badge>(includeInactive: true).Index())
            badge.Count = number * 5 % 13;
    }
}

/// <summary>What the menu can carry besides: models on its mounts, and a curved side bar whose badge stands for its rows.</summary>
[GalleryEntry("menu-extras")]
sealed class MenuExtrasGallery : Component
{
    protected override void OnWake()
    {
        GalleryPlayer.SignIn();
        Object.Add<Canvas>();
        var bar = World.Layouts.Build<ExtendSideBar>(Object);
        foreach (var (number, badge) in bar.Object.GetAllInChildren<Badge>(includeInactive: true).Index())
            badge.Count = number + 1;
        StartRoutine(Mount(Object.Create("Stage").Add<MenuStage>(), "LB-quest-good", "LB-quest-majestic"));
    }

    static IEnumerator Mount(MenuStage stage, params string[] boxes)
    {
        foreach (var (mount, id) in boxes.Index())
        {
            var box = new LootBoxItem(GameData.Current.GetGameDataLootBoxByID(id)!) { Yaw = 20 - 40 * mount };
            yield return Wait.Until(() => box.IsReady);
            box.Pose();
            foreach (var model in (Model[])[box.Body, box.LidModel])
            {
                model.Place *= Matrix4x4.CreateScale(.55f);
                stage.AddTargetModel(model, mount);
            }
        }
    }
}

sealed class ExtendSideBar : Component;
