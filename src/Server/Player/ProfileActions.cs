using System.Security.Cryptography;

namespace Quenvar.Lirra.Server;

sealed class ChangeAppearanceAction : GameAction<ChangeAppearanceRequest, PlayerResponse>
{
    const int longestName = 24;

    /// <summary>The first look is free.</summary>
    protected override PlayerResponse Answer(ChangeAppearanceRequest request, Account player)
    {
        var user = player.Data.User;
        var name = request.Name?.Trim() ?? "";
        if (name.Length is 0 or > longestName || name.Any(letter => char.IsControl(letter) || letter is '<' or '>') || request.Gender is not (Gender.Male or Gender.Female))
            throw new Refused(ErrorCode.BadRequest, "Nobody can be called or look like this");
        if (user.CharacterCreated)
            player.Pay(CurrencyID.HardCurrency, GameData.GameConfig.TailorShopPrice);

        (user.Name, user.Gender, user.CharacterCreated) = (name, request.Gender, true);
        user.FacePreset = Choose(CharacterCustomizationSlot.FacePreset, request.FacePreset);
        user.HairColor = Choose(CharacterCustomizationSlot.HairColor, request.HairColor);
        user.EyeColor = Choose(CharacterCustomizationSlot.EyeColor, request.EyeColor);
        user.SkinColor = Choose(CharacterCustomizationSlot.SkinColor, request.SkinColor);
        return new() { User = user };
    }

    string Choose(CharacterCustomizationSlot slot, string id) =>
        GameData.CharacterCustomizations.Any(choice => choice.PresetSlot == slot && choice.PresetID == id)
            ? id : throw new Refused(ErrorCode.NotFound, $"There is no such {slot.Value}");
}

/// <summary>Leads from a code that players give to their friends to the player.</summary>
[Stored("referral_code")]
sealed record ReferralCode([property: JsonPropertyName("player_id")] string PlayerID)
{
    /// <summary>A new code, without letters and digits that look alike.</summary>
    public static string Make(Documents documents, string playerID)
    {
        string code;
        do
            code = RandomNumberGenerator.GetString("ABCDEFGHJKLMNPQRSTUVWXYZ23456789", 8);
        while (documents.Find<ReferralCode>(code) != null);
        documents.Add(code, new ReferralCode(playerID));
        return code;
    }
}

/// <summary>Both sides find their rewards among their messages.</summary>
sealed class ReferralAction : GameAction<ReferralUserRequest, PlayerResponse>
{
    protected override PlayerResponse Answer(ReferralUserRequest request, Account player)
    {
        var user = player.Data.User;
        if (!user.CanSubmitReferralCode(GameData, Now))
            throw new Refused((ErrorCode)ReferralUserRequest.TooLate, "The time for codes is over");
        if (Documents.Find<ReferralCode>(request.ReferralCode.Trim().ToUpperInvariant()) is not { } code || code.PlayerID == player.ID)
            throw new Refused((ErrorCode)ReferralUserRequest.UnknownCode, "There is no such code");

        user.ReferralInviter = code.PlayerID;
        Send(player, GameData.GameConfigLive.ReferralRewards, "referral-code/popup/enter-code-success-message");
        if (Documents.Find<Account>(code.PlayerID) is { } inviter && inviter.Data.User.ReferralInviteeIDs.Length < GameData.GameConfigLive.ReferralInviteLimit)
        {
            inviter.Data.User.ReferralInviteeIDs = [.. inviter.Data.User.ReferralInviteeIDs, player.ID];
            Send(inviter, GameData.GameConfigLive.ReferralInviterRewards, "user-info/dialog/referral-code/inviting-reward-received");
        }
        return new() { User = user };
    }

    void Send(Account player, RewardData[] rewards, string text) =>
        SendMail(player, new PlayerInboxItem { Tag = InboxTag.Referral, Message = text, Rewards = rewards });
}
