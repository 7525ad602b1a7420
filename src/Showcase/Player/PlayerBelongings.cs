/*
 * Gives a made-up player his looks, finished tutorial and wealth by writing straight into his
 * server account. AddPlayer finds both classes by reflection and runs FinishedTutorial from
 * PastTutorial on, Wealth from Rich on. Their order of -100 puts each before the belongings of the
 * same point of life that keep the default order of 0.
 */
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>A name, a face and a finished tutorial.</summary>
sealed class FinishedTutorial() : Belongings(Life.PastTutorial)
{
    public override int Order => -100;

    public override void Give(Account player)
    {
        var user = player.Data.User;
        (user.Name, user.CharacterCreated, user.LanguageCode) = ("Edda Pike", true, GameData.DefaultLanguageCode);
        (user.FacePreset, user.HairColor, user.EyeColor, user.SkinColor) = ("ch_face_m_02", "ch_hair_copper", "ch_eye_moss", "ch_skin_2");
        // Steps without a set or a checkpoint are left out, and the rest become one record per
        // set. Distinct is needed because ToDictionary throws on a repeated key.
        foreach (var set in GameData.TutorialCheckpoints.Where(step => step is { Set: not null, Checkpoint: not null })
            .GroupBy(step => step.Set!))
            player.Data.TutorialCheckpoints.Put(new PlayerTutorial
            {
                Set = set.Key,
                FinishedCheckpoints = set.Select(step => step.Checkpoint!.Value).Distinct().ToDictionary(step => step, _ => true),
            });
    }
}

/// <summary>Level, rank and money, a rare set to wear and spare copies of the first decks.</summary>
sealed class Wealth : Belongings
{
    const int Level = 27;
    const string WornSet = "marshal";

    public override int Order => -100;

    public override void Give(Account player)
    {
        var (data, user) = (player.Data, player.Data.User);
        (user.Level, user.PVPRating, user.SoftCurrency, user.HardCurrency, user.OverchargeCurrency) = (Level, 1482, 48_250, 1_340, 120);
        // Two thirds of the way from this level's minimum to the next one's. With minimums of 900
        // and 1200 it would be (900 + 2400) / 3 = 1100.
        user.XP = (GameData.GetPlayerLevelByLevel(Level)!.MinimumExperienceRequired
            + 2 * GameData.GetPlayerLevelByLevel(Level + 1)!.MinimumExperienceRequired) / 3;
        foreach (var card in data.Cards)
            (card.Level, card.Amount) = (3, 4);
        PlayerEquipment[] set = [.. GameData.Equipments.Where(piece => piece.Set == WornSet).Select(piece => Make(piece, player))];
        data.Equipments.Put(set);
        // Ids begin at 1 and advance by one weapon's worth of presets, so only the first of each
        // group is stored. With three per weapon these would be 1, 4, 7 and so on.
        for (var id = 1; id <= GameData.GameConfig.Presets; id += PresetRules.PresetsPerWeapon)
        {
            var weapon = PresetRules.GetWeaponType(id);
            // The new set comes first and DistinctBy keeps the first piece of a slot, so it wins
            // over older equipment. Pieces without a weapon type fit each preset; those of another
            // weapon are dropped.
            PlayerEquipment[] worn = [.. set.Concat(data.Equipments)
                .Where(piece => piece.GetWeaponType(GameData) is not { } other || other == weapon).DistinctBy(piece => piece.Slot)];
            data.StorePreset(id, GameData, worn, [.. data.CardPresets[id].Select(card => data.Cards.Find(card.GameDataID)!)]);
        }
    }

    PlayerEquipment Make(GameDataEquipment piece, Account player) => EquipmentMaker.Make(GameData, piece, player.ID);
}
